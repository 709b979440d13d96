using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The merchant's stall at the top of the shop. It makes way while the player looks at the goods further down.</summary>
public sealed partial class ShopStall : Component
{
    private const string HopClip = "Hop";

    /// <summary>How far it slides up.</summary>
    [Authored] private float _travel = 292;

    [Authored] private RectTransform _sliding;
    [Authored] private GameObject[] _runeParts = [];
    [Authored] private GameObject[] _arenaParts = [];
    [Authored] private Puppet _merchant;
    [Authored] private Animator _merchantMotions;
    [Authored] private string _runeMerchant = "";
    [Authored] private string _arenaMerchant = "";

    /// <summary>Where each stands, so that his face is seen over the counter.</summary>
    [Authored] private Vector2 _runeMerchantPlace;

    [Authored] private Vector2 _arenaMerchantPlace;

    [Authored, AnimationNeeds(States = [HopClip])]
    private AnimationPlayer _merchantAnimation;

    public void Dress(bool isArena)
    {
        Array.ForEach(_runeParts, part => part.Active = !isArena);
        Array.ForEach(_arenaParts, part => part.Active = isArena);

        // The animation holds on to the parts of the figure that it began with, until it is given anew.
        (_merchant.Model, _merchantMotions.Controller) = (DragonArt.GetModel(isArena ? _arenaMerchant : _runeMerchant, DragonForm.BroadWing), _merchantMotions.Controller);
        _merchant.Transform.AnchoredPosition = isArena ? _arenaMerchantPlace : _runeMerchantPlace;
    }

    /// <param name="scrolled">How far the list has moved up.</param>
    public void Follow(float scrolled)
    {
        _sliding.AnchoredPosition = new Vector2(0, Math.Clamp(scrolled, 0, _travel));
        _merchant.GameObject.Active = scrolled < _travel;
    }

    public void Rejoice() => _merchantAnimation.Play(HopClip);
}
