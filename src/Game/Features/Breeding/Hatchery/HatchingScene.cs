using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon's first moment: its egg rocks, cracks and bursts, and it comes out of the nest in the way of its species.</summary>
public sealed partial class HatchingScene : Component, IAnimationListener
{
    private const string Slow = "hatch";
    private const string Quick = "hatch_quick";
    private const string Crack = "Crack";
    private const string Arrive = "Arrive";

    [Authored] private Picture _back;
    [Authored] private Picture _front;
    [Authored] private Picture _egg;
    [Authored] private Picture _top;
    [Authored] private Picture _bottom;

    /// <summary>Breaks through the cracks, in a colour for each rarity.</summary>
    [Authored] private Picture _light;

    [Authored] private Color[] _lights = [];
    [Authored] private Puppet _newborn;

    /// <summary>Has the names of the species, and at first what those do that have no way of their own.</summary>
    [Authored] private AnimationPlayer _arrival;

    [Authored] private AudioEvent _sound;

    [Authored, AnimationNeeds(States = [Slow, Quick], Events = [Crack, Arrive])]
    private AnimationPlayer _animation;

    private string _way = "";
    private AudioEvent? _voice;
    private bool _isQuick;

    /// <summary>Has to be called before the scene is shown, which then plays by itself.</summary>
    /// <param name="isQuick">The player has one like it or has waited for others before, and needn't wait for it as long.</param>
    /// <param name="type">The nest in which the player has seen its egg. None for what comes from elsewhere, whose egg looks like the dragon.</param>
    public void Prepare(DragonData kind, bool isQuick, HatchSlotType? type)
    {
        var isRare = type == null ? kind.Rarity >= DragonRarity.Rare : type >= HatchSlotType.Rare;
        var isForAnyColour = type is HatchSlotType.Common or HatchSlotType.Rare or HatchSlotType.Epic;
        var colour = isForAnyColour ? "any" : NurturingUtils.GetColorName(kind.ClassType);
        var nest = "nursery/nests/" + (isForAnyColour ? $"{type}".ToLowerInvariant() : (isRare ? "rare" : "") + colour);
        var egg = $"nursery/eggs/{colour}_{(type == HatchSlotType.Epic ? "epic" : isRare ? "rare" : "common")}";
        (_back.Art, _front.Art) = (Sprites.Get(nest + "_back"), Sprites.Get(nest + "_front"));
        _egg.Art = Sprites.Get(egg);
        _top.Art = Sprites.Get(egg + "_top");
        _bottom.Art = Sprites.Get(egg + "_bottom");
        _light.Color = _lights[Math.Clamp((int)kind.Rarity, 0, _lights.Length - 1)];
        _newborn.Model = DragonArt.GetModel(kind.Id!, kind.GetForm(0));

        // The animation holds on to the parts of the figure that it began with, until it is given anew.
        _arrival.Animation = _arrival.Animation;
        _way = _arrival.Animation!.States.FirstOrDefault(way => kind.Species.ToString().StartsWith(way.Name, StringComparison.Ordinal))?.Name ?? "";
        _voice = AssetDatabase.GetDragon(kind.Id)?.BabyTier.NurturingInSfx.LoadSync();
        _isQuick = isQuick;
        Sprites.Prepare(GameObject);
    }

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == Crack)
        {
            AudioPlayer.PlayOnce(_sound);
        }
        else if (reached.Name == Arrive)
        {
            _arrival.Play(_way);
            AudioPlayer.PlayOnce(_voice);
        }
    }

    protected override void OnEnabled() => _animation.Play(_isQuick ? Quick : Slow);
}
