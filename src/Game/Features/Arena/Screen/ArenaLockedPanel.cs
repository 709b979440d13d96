using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The gate before the arena: locked, under repair, or opening.</summary>
public sealed partial class ArenaLockedPanel : Component
{
    [Authored] private GameObject _notice;
    [Authored] private Label _message;
    [Authored] private GameObject _maintenance;
    [Authored] private GameObject _lock;

    [Authored, AnimationNeeds(Parameters = ["UnlockArena"], Events = ["Show"])]
    private Animator _animator;

    public bool IsActive => GameObject.Active;

    public void Show(int levelArgument, bool inMaintenance)
    {
        (GameObject.Active, _notice.Active) = (true, true);
        _maintenance.Active = inMaintenance;
        _lock.Active = !inMaintenance;
        _message.Text = inMaintenance ? Localization.Get("global_guild_maintenance") : OpeningLevel.Tell("global_arena_locked", levelArgument, '\n');
    }

    /// <summary>Opens the doors, and nothing says any more when they will. The wait ends when what lies behind them is to be shown.</summary>
    public WaitForAnimationEvent Unlock()
    {
        _notice.Active = false;
        _animator.SetTrigger("UnlockArena");
        return _animator.WaitForEvent("Show");
    }

    public void Close() => GameObject.Active = false;
}
