#pragma once
#include "base/Common.h"
#include "base/Text.h"
#include <arpa/inet.h>
#include <atomic>
#include <mutex>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

/// A server on this machine that answers one connection after the other, byte for byte as it is told.
class TestServer {
public:
    explicit TestServer(std::string inAnswer) : TestServer([=](const std::string&) { return inAnswer; }) {}
    /// Asks for each answer, on a thread of its own.
    explicit TestServer(std::function<std::string(const std::string& inRequest)> inAnswer)
        : _answer(std::move(inAnswer))
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 16);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        _thread = std::thread(&TestServer::Serve, this);
    }
    ~TestServer() { Stop(); }

    static std::string Ok(std::string_view inBody, std::string_view inHeaders = "")
    {
        return Text::Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\n{1}\r\n{2}", inBody.size(), inHeaders,
                            inBody);
    }

    std::string Address(std::string_view inPath = "/") const
    {
        return Text::Format("http://127.0.0.1:{0}{1}", _port, inPath);
    }
    /// What the last connection sent, headers and all.
    std::string LastRequest()
    {
        std::lock_guard lock(_mutex);
        return _lastRequest;
    }
    /// From here on connections are refused.
    void Stop()
    {
        if (_socket < 0)
            return;
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(std::exchange(_socket, -1));
    }

private:
    void Serve()
    {
        for (int client; (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
            std::string request;
            char bytes[4096];
            while (!IsWhole(request)) {
                const ssize_t count = recv(client, bytes, sizeof bytes, 0);
                if (count <= 0)
                    break;
                request.append(bytes, size_t(count));
            }
            {
                std::lock_guard lock(_mutex);
                _lastRequest = request;
            }
            const std::string answer = _answer(request);
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }

    static bool IsWhole(const std::string& inRequest)
    {
        constexpr std::string_view LENGTH = "Content-Length: ";
        const size_t end = inRequest.find("\r\n\r\n");
        const size_t length = inRequest.find(LENGTH);
        const size_t body = length < end ? std::stoul(inRequest.substr(length + LENGTH.size())) : 0;
        return end != inRequest.npos && inRequest.size() >= end + 4 + body;
    }

    const std::function<std::string(const std::string&)> _answer;
    int _socket = socket(AF_INET, SOCK_STREAM, 0), _port = 0;
    std::mutex _mutex;
    std::string _lastRequest;
    std::thread _thread;
};
