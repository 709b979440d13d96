using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon's first moment: its egg rocks, cracks and bursts, and it looks out of the nest.</summary>
public sealed partial class HatchingScene : Component, IAnimationListener
{
    private const string Cheer = "Cheer";

    [Authored] private Picture _back;
    [Authored] private Picture _front;
    [Authored] private Picture _egg;
    [Authored] private Picture _top;
    [Authored] private Picture _bottom;
    [Authored] private DragonFigure _newborn;
    [Authored] private AudioEvent _sound;

    [Authored, AnimationNeeds(Events = [Cheer])]
    private AnimationPlayer _animation;

    /// <summary>Has to be called before the scene is shown, which then plays by itself.</summary>
    public void Prepare(DragonData kind)
    {
        var isRare = kind.Rarity >= DragonRarity.Rare;
        var colour = NurturingUtils.GetColorName(kind.ClassType);
        var nest = $"nursery/nests/{(isRare ? "rare" : "")}{colour}";
        var egg = $"nursery/eggs/{colour}_{(isRare ? "rare" : "common")}";
        (_back.Art, _front.Art) = (Sprites.Get(nest + "_back"), Sprites.Get(nest + "_front"));
        _egg.Art = Sprites.Get(egg);
        _top.Art = Sprites.Get(egg + "_top");
        _bottom.Art = Sprites.Get(egg + "_bottom");
        _newborn.Show(kind, tier: 0);
        Sprites.Prepare(GameObject);
    }

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == Cheer)
        {
            _newborn.Cheer();
        }
    }

    protected override void OnEnabled() => AudioPlayer.PlayOnce(_sound);
}
