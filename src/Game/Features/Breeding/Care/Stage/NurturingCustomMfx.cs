using Kelvar.Engine;

namespace Kelvar;

/// <summary>The effects that some kinds of dragon have of their own, at an event of their animation.</summary>
public sealed partial class NurturingCustomMfx : Component
{
    [Authored] private List<CustomMfxData> _customMfxDatas = [];

    private CustomMfxData? _currentMfx;
    private Particles? _instantiatedMfx;

    /// <summary>The effect lives and goes with the dragon's figure.</summary>
    public void LoadTemplateFor(string dragonId, Animator dragon)
    {
        _currentMfx = _customMfxDatas.Find(data => data.DragonIds.Contains(dragonId));
        if (_currentMfx != null)
        {
            _instantiatedMfx = _currentMfx.MfxTemplate.Instantiate(dragon.Transform);
            dragon.GameObject.GetOrAddComponent<AnimationEventListener>().OnAnimationEvent = OnAnimationEvent;
        }
    }

    private void OnAnimationEvent(AnimationEventListener dragon, AnimationEvent reached)
    {
        if (reached.Name == _currentMfx?.TriggerName)
        {
            _instantiatedMfx?.Play();
        }
    }

    /// <summary>An effect, and who has it when.</summary>
    public sealed partial class CustomMfxData
    {
        [Authored] public List<string> DragonIds { get; set; } = [];
        [Authored] public string TriggerName { get; set; } = "";
        [Authored] public Particles MfxTemplate { get; set; }
    }
}
