/*
 * Shows the maintenance sign or the lock with its message, and plays the opening. Show resets the
 * panel; Unlock then stores a callback and starts the clip, whose event runs the callback.
 */
using AudioSystem;
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>The gate of the guild hall, which says why it is shut, or opens.</summary>
public sealed partial class GuildLockedPanel : Component, IAnimationListener
{
    private const string UnlockClip = "Unlock";

    [Authored] private Label _message;
    [Authored] private GameObject _maintenance;
    [Authored] private GameObject _lock;
    [Authored] private AudioEvent _guildUnlockedSfx;

    [Authored, AnimationNeeds(States = [UnlockClip], Events = ["Show"])]
    private AnimationPlayer _guildUnlockedAnimation;

    private Action? _onOpened;

    public void Show(int unlockLevel, bool inMaintenance)
    {
        GameObject.Active = true;
        _maintenance.Active = inMaintenance;
        _lock.Active = !inMaintenance;
        // Forgets the callback of an earlier opening, so a late animation event does nothing.
        _onOpened = null;
        _message.Text = inMaintenance ? Localization.Get(GuildLocalizationKey.Maintenance) : OpeningLevel.Tell(GuildLocalizationKey.Locked, unlockLevel, '\n');
        _guildUnlockedAnimation.Rewind(UnlockClip);
    }

    public void Unlock(Action onOpened)
    {
        // Set before the clip starts, so that its event finds the callback.
        _onOpened = onOpened;
        _guildUnlockedAnimation.Play(UnlockClip);
        AudioPlayer.PlayOnce(_guildUnlockedSfx);
    }

    void IAnimationListener.OnAnimationEvent(AnimationEvent reached) => _onOpened?.Invoke();
}
