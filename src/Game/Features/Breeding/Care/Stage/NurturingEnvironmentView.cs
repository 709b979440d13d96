using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The terrace on which a dragon is cared for.</summary>
public sealed partial class NurturingEnvironmentView : Component
{
    private const string Close = "close";

    [Authored] private EnvironmentDragonPreset _tinyPreset;
    [Authored] private EnvironmentDragonPreset _midPreset;
    [Authored] private EnvironmentDragonPreset _largePreset;
    [Authored] private RectTransform _scenery;
    [Authored] private Picture _rug;
    [Authored] private Picture[] _banners = [];

    /// <summary>What stands around, the foremost first.</summary>
    [Authored] private DragonToy[] _toys = [];

    [Authored, AnimationNeeds(Parameters = [Close])]
    private Animator _camera;

    /// <summary>For effects between the scenery and the dragon.</summary>
    [Authored]
    public RectTransform EffectRoot { get; set; }

    public EnvironmentDragonPreset GetDragonPreset(DragonForm form) => form switch
    {
        DragonForm.Baby => _tinyPreset,
        DragonForm.GorrumWing => _largePreset,
        _ => _midPreset,
    };

    public void EnablePreset(DragonForm form) => _scenery.LocalScale = new Vector3(new Vector2(GetDragonPreset(form).Zoom), 1);

    public void Dress(DragonClass dragonClass)
    {
        var color = NurturingUtils.GetColorName(dragonClass);
        _rug.Art = Sprites.Get($"nursery/care/rug_{color}");
        Array.ForEach(_banners, banner => banner.Art = Sprites.Get($"nursery/care/banner_{color}"));
    }

    /// <summary>Begins the game with what stands at that place, if anything does.</summary>
    /// <param name="dragon">None while it is loaded.</param>
    public bool Poke(Vector3 place, Puppet? dragon)
    {
        var poked = _toys.FirstOrDefault(toy => toy.Transform.Rect.Contains(toy.Transform.InverseTransformPoint(place).AsVector2()));
        poked?.Play(dragon);
        return poked is not null;
    }

    /// <summary>For a sequence the view comes closer and the light goes down.</summary>
    public void SetClose(bool isClose) => _camera.SetBool(Close, isClose);
}
