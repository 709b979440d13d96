using Kelvar.Engine;

namespace Kelvar;

/// <summary>The effects that some kinds of dragon have of their own, at an event of their animation.</summary>
public sealed partial class NurturingCustomMfx : Component
{
    [Authored] private List<CustomMfxData> _customMfxDatas = [];

    /// <summary>The effect lives and goes with the dragon's figure.</summary>
    public void LoadTemplateFor(string dragonId, Animator dragon)
    {
        if (_customMfxDatas.Find(data => data.DragonIds.Contains(dragonId)) is { } mfx)
        {
            dragon.GameObject.GetOrAddComponent<AnimationEventListener>().OnAnimationEvent = Playing(mfx, mfx.MfxTemplate.Instantiate(dragon.Transform));
        }
    }

    private static AnimationEventHandler Playing(CustomMfxData mfx, Particles effect) => (_, reached) =>
    {
        if (reached.Name == mfx.TriggerName)
        {
            effect.Play();
        }
    };

    /// <summary>An effect, and who has it when.</summary>
    public sealed partial class CustomMfxData
    {
        [Authored] public List<string> DragonIds { get; set; } = [];
        [Authored] public string TriggerName { get; set; } = "";
        [Authored] public Particles MfxTemplate { get; set; }
    }
}
