using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Switches autoplay on and off, and shows which it is.</summary>
public sealed partial class BattleAutoPlayButton : Component
{
    private const string Remind = "Remind";

    [Authored] private Picture _icon;
    [Authored] private GameObject _glow;
    [Authored] private Sprite _offIcon;
    [Authored] private Sprite _autoIcon;

    /// <summary>Draws the eye to the button before the first move that nobody has asked for in this battle.</summary>
    [Authored, AnimationNeeds(States = [Remind])] private AnimationPlayer _reminder;

    private readonly BusConnections _connections = new();
    private BattleManager? _battle;
    private AutoplayMode _shown = AutoplayMode.Off;
    private bool _isChosenNow;

    public void Initialize(BattleManager battle)
    {
        _battle = battle;
        _connections.Connect(battle.EventBus.AutoPlayStatusChanged, AutoPlayStatusChanged);
        Sprites.Prepare(_autoIcon);
    }

    public void Deinitialize()
    {
        _battle = null;
        _connections.Dispose();
    }

    /// <summary>Tells what the button is for.</summary>
    public void Explain() => _battle?.EventBus.ShowNotification.Invoke("battle_float_auto_hint");

    /// <summary>Only the player's own choice is kept for the next battle, not what a lost connection or a rollback does to it.</summary>
    public void ToggleAutoPlay()
    {
        if (_battle is null)
        {
            return;
        }

        _isChosenNow = true;
        _battle.ToggleAutoPlayMode();
        _isChosenNow = false;
        AutoplayPreferences.SaveAutoPlayMode(_battle.AutoPlay, _battle.Type);
    }

    /// <summary>It also changes by itself: a battle begins with the choice made in an earlier one, and a lost connection interrupts it.</summary>
    private void AutoPlayStatusChanged(AutoplayMode mode)
    {
        (_icon.Art, _glow.Active) = mode == AutoplayMode.Auto ? (_autoIcon, true) : (_offIcon, false);
        if (mode != _shown)
        {
            _shown = mode;
            _battle?.EventBus.ShowNotification.Invoke(GetAutoplayLocString(mode, _isChosenNow));
            if (mode == AutoplayMode.Auto && !_isChosenNow)
            {
                _reminder.Play(Remind);
            }
        }
    }

    private static string GetAutoplayLocString(AutoplayMode mode, bool isChosenNow) =>
        mode == AutoplayMode.Off ? "battle_float_auto_off" : isChosenNow ? "battle_float_auto_match" : "battle_float_auto_still";
}
