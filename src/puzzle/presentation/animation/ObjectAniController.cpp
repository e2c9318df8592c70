#include "puzzle/presentation/animation/ObjectAniController.h"
#include "engine/Template.h"
#include "engine/motion/Animator.h"
#include "puzzle/presentation/animation/BlockAnimator.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"

using namespace EBlockAnimationTypeUtil;

static Ref<BlockAnimatorV2> FindPicture(SceneObject& inBlock, const char* inTemplate)
{
    if (inTemplate)
        if (const auto picture = Template::Instantiate(inTemplate, inBlock))
            picture->transform().SetLocalPosition({0, 0, -0.001f});
    return inBlock.GetComponentBelow<BlockAnimatorV2>();
}

ObjectAniController::ObjectAniController(SceneObject& inBlock, int inType, const char* inPrefix,
                                         const char* inTemplate)
    : BlockAniController(FindPicture(inBlock, inTemplate), inType), _prefix(inPrefix)
{
    SetType(inType);
}

void ObjectAniController::Animate(int inAnimationType, Callback<> onComplete, Callback<> onTriggered)
{
    _lastAnimationType = inAnimationType;
    if (!BlockAnimator() || _isExplosing || IsTensionAnimation(inAnimationType))
        return;
    _isExplosing = IsExplosionAnimation(inAnimationType);
    const std::string own = GetLabel(inAnimationType);
    Animate(BlockAnimator()->GetComponent<Animator>()->HasState(own)
                ? own.c_str()
                : EBlockAnimationTypeUtil::GetLabel(inAnimationType),
            std::move(onComplete), std::move(onTriggered));
}

void ObjectAniController::Animate(std::string_view inName, Callback<> onComplete, Callback<> onTriggered)
{
    if (BlockAnimator())
        BlockAnimator()->Animate(inName, std::move(onComplete), std::move(onTriggered));
}

std::string ObjectAniController::GetLabel(int inAnimationType) const
{
    return _prefix + std::string(EBlockAnimationTypeUtil::GetLabel(inAnimationType));
}
