#include "standin/store/TestStore.h"
#include "base/Text.h"
#include "standin/server/Chance.h"
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace {
const uint8_t* Bytes(std::string_view inText)
{
    return reinterpret_cast<const uint8_t*>(inText.data());
}

/// Ed25519.
class Signer {
public:
    static constexpr size_t KEY_SIZE = 32, SIGNATURE_SIZE = 64;

    explicit Signer(std::string_view inSecret)
        : _key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, Bytes(inSecret), inSecret.size()),
               EVP_PKEY_free)
    {
        if (!_key || !_context)
            throw std::runtime_error("the store's key is damaged");
    }
    std::string Sign(std::string_view inData)
    {
        uint8_t signature[SIGNATURE_SIZE];
        size_t size = sizeof signature;
        if (EVP_DigestSignInit(_context.get(), nullptr, nullptr, nullptr, _key.get()) != 1 ||
            EVP_DigestSign(_context.get(), signature, &size, Bytes(inData), inData.size()) != 1)
            throw std::runtime_error("the store can't sign");
        return {signature, signature + size};
    }
    bool Verify(std::string_view inData, std::string_view inSignature)
    {
        return EVP_DigestVerifyInit(_context.get(), nullptr, nullptr, nullptr, _key.get()) == 1 &&
               EVP_DigestVerify(_context.get(), Bytes(inSignature), inSignature.size(), Bytes(inData),
                                inData.size()) == 1;
    }

private:
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> _key;
    std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> _context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

Json Success(const Json& inMessage, Json inResult = Json::Object())
{
    return Json().Set("action", inMessage["action"]).Set("result", inResult.Set("status", "OK"));
}
} // namespace

TestStore::TestStore(Database& inFile, const ServerTables& inTables) : _file(inFile), _tables(inTables)
{
    _file.Run("CREATE TABLE IF NOT EXISTS store_orders (id TEXT PRIMARY KEY, account TEXT, product TEXT, "
              "receipt TEXT, UNIQUE (account, product))");
    _file.Run("CREATE TABLE IF NOT EXISTS store_key (secret TEXT)");
}

Json TestStore::Answer(const Json& inMessage, double inNow)
{
    const std::string &action = inMessage["action"].Text(), &account = inMessage["account"].Text();
    if (action == "PURCHASE")
        return Purchase(inMessage, inNow);
    if (action == "GET_PRODUCT_INFO")
        return Success(inMessage, Json()
                                      .Set("productInfo", Products(inMessage["itemIds"]))
                                      .Set("purchaseInfo", OpenOrders(account)));
    if (action == "CHECK_UNFINISHED_PAYMENT" || action == "PAYMENT_RESTORE")
        return Success(inMessage, Json().Set("purchaseInfo", OpenOrders(account)));
    if (action == "CLEAR_HISTORY")
        _file.Run("DELETE FROM store_orders WHERE account = ? AND id = ?",
                  {account, inMessage["orderId"].Text()});
    else if (action == "CLEAR_HISTORY_ALL")
        _file.Run("DELETE FROM store_orders WHERE account = ?", {account});
    else if (action != "INITIALIZE" && action != "REQUEST_REVIEW")
        return Failure(inMessage, "UNKNOWN_ACTION", "The store doesn't know this action");
    return Success(inMessage);
}

Json TestStore::Failure(const Json& inMessage, std::string_view inStatus, std::string_view inWhy)
{
    return Json()
        .Set("action", inMessage["action"])
        .Set("error", Json().Set("status", inStatus).Set("msg", inWhy));
}

std::string TestStore::PlainId(std::string_view inProductId)
{
    for (const std::string_view suffix : {".dev", ".stage"})
        if (inProductId.ends_with(suffix))
            return std::string(inProductId.substr(0, inProductId.size() - suffix.size()));
    return std::string(inProductId);
}

// It sells what the game's table names.
Json TestStore::Products(const Json& inIds) const
{
    Json products = Json::Array();
    for (const Json& id : inIds.Items())
        if (const Json& row = _tables.Find("payment", "market_item_id", PlainId(id.Text())); !row.IsNothing())
            products.Add(Json()
                             .Set("productId", id)
                             .Set("type", "inapp")
                             .Set("price", Text::Format("₩{0:N0}", row["won"].Int()))
                             .Set("price_currency_code", "KRW")
                             .Set("title", row["name"])
                             .Set("description", row["description"].Text()));
    return products;
}

Json TestStore::Purchase(const Json& inMessage, double inNow)
{
    const std::string &product = inMessage["itemId"].Text(), &account = inMessage["account"].Text();
    if (Products(Json().Add(product)).Count() == 0)
        return Failure(inMessage, "ITEM_UNAVAILABLE", "There is no such product");
    if (!_file.Run("SELECT id FROM store_orders WHERE account = ? AND product = ?", {account, product})
             .empty())
        return Failure(inMessage, "ITEM_ALREADY_OWNED", "The last order of this product is still open");

    const std::string id = "TEST." + FreshId();
    Json order;
    order.Set("orderId", id).Set("productId", product).Set("purchaseTime", inNow).Set("purchaseState", 0);
    const std::string data = order.Set("developerPayload", inMessage["extraData"].Text()).ToText();
    order.Set("signedData", data).Set("signature", Text::ToBase64(Signer(SecretKey()).Sign(data)));
    _file.Run("INSERT INTO store_orders VALUES (?, ?, ?, ?)", {id, account, product, order.ToText()});
    return Success(inMessage, Json().Set("purchaseInfo", order));
}

Json TestStore::OpenOrders(const std::string& inAccount) const
{
    Json orders = Json::Array();
    for (const auto& row :
         _file.Run("SELECT receipt FROM store_orders WHERE account = ? ORDER BY rowid", {inAccount}))
        orders.Add(Json::Parse(row[0], "an order"));
    return orders;
}

bool TestStore::HasSigned(std::string_view inData, std::string_view inSignature) const
{
    return Signer(SecretKey()).Verify(inData, Text::FromBase64(inSignature).value_or(""));
}

std::string TestStore::SecretKey() const
{
    if (const auto kept = _file.Run("SELECT secret FROM store_key"); !kept.empty())
        return Text::FromBase64(kept[0][0]).value_or("");
    uint8_t bytes[Signer::KEY_SIZE];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("the store can't make its key");
    const std::string secret(bytes, bytes + sizeof bytes);
    _file.Run("INSERT INTO store_key VALUES (?)", {Text::ToBase64(secret)});
    return secret;
}
