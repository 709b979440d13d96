using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Switches autoplay on and off, and shows which it is. In the first battles it isn't there.</summary>
public sealed partial class BattleAutoPlayButton : Component
{
    private const string Remind = "Remind";

    [Authored] private Picture _icon;
    [Authored] private GameObject _glow;
    [Authored] private Sprite _offIcon;
    [Authored] private Sprite _autoIcon;

    /// <summary>Draws the eye to the button before a move that nobody has asked for yet.</summary>
    [Authored, AnimationNeeds(States = [Remind])] private AnimationPlayer _reminder;

    /// <summary>Stands where all words of a battle do. A tap on it switches autoplay off.</summary>
    [Authored] private GameObject _stillOnHint;

    [Authored] private float _highestWord = 876;
    [Authored] private float _lowestWord = 270;

    /// <summary>Before a move that nobody has asked for yet. The battle itself waits another one before each move.</summary>
    [Authored] private float _secondsToObject = 3.5f;

    private readonly BusConnections _connections = new();
    private BattleManager? _battle;
    private AutoplayMode _shown = AutoplayMode.Off;
    private bool _isChosenNow;

    /// <summary>The player has switched autoplay in this battle, or has been told that it goes on.</summary>
    private bool _isSettled;

    public void Initialize(BattleManager battle)
    {
        if (AutoplayLock.IsShut)
        {
            AutoplayLock.PromiseNews();
            GameObject.Active = false;
            return;
        }

        _battle = battle;
        _connections.Connect(battle.EventBus.AutoPlayStatusChanged, AutoPlayStatusChanged);
        _connections.Connect(battle.EventBus.GridReady, OnTurn);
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

        _isChosenNow = _isSettled = true;
        _battle.ToggleAutoPlayMode();
        _isChosenNow = false;
        AutoplayPreferences.SaveAutoPlayMode(_battle.AutoPlay, _battle.Type);
    }

    /// <summary>
    /// A battle begins with the choice made in an earlier one, which the player may have forgotten. Who pays to go on after autoplay has lost may
    /// want to do better himself.
    /// </summary>
    private void OnTurn()
    {
        var isContinued = _battle is { Commands: [.., BattleCommand.Continue] };
        var isNew = !_isSettled && AutoplayLock.TakeNews();
        if ((!_isSettled || isContinued) && _battle is { AutoPlayEnabled: true })
        {
            StartRoutine(WaitForObjection());
        }
        else if (isNew)
        {
            _battle?.EventBus.ShowNotification.Invoke("battle_float_auto_opened");
            _reminder.Play(Remind);
        }

        _isSettled = true;
    }

    /// <summary>The time begins when nothing lies over the battle any more, such as the rules of a great dragon or a card.</summary>
    private IEnumerator WaitForObjection()
    {
        using var pause = ApplicationFacade.GetModel<ApplicationModel>().BattlePause.HoldBy(this);
        PlaceHint();
        _stillOnHint.Active = true;
        for (var waited = 0f; waited < _secondsToObject && _battle is { AutoPlayEnabled: true }; waited = _battle?.Stage is { IsPlayerReading: true } ? 0 : waited + FrameTime.DeltaTime)
        {
            if (waited == 0)
            {
                _reminder.Play(Remind);
            }

            yield return null;
        }

        _stillOnHint.Active = false;
    }

    /// <summary>Where it lies on no face.</summary>
    private void PlaceHint()
    {
        const float margin = 24;
        var (hint, size) = (_stillOnHint.Transform, _stillOnHint.Transform.Size);
        var sky = new Rect(new Vector2(-size.X / 2, _highestWord - size.Y), size);
        hint.Position = StageSpace.ToWorld(new ClearSight().FindPlace(sky, _lowestWord, _highestWord, aside: ((StageSpace.Size.X - size.X) / 2) - margin).Center);
    }

    /// <summary>It also changes by itself: a lost connection interrupts it.</summary>
    private void AutoPlayStatusChanged(AutoplayMode mode)
    {
        (_icon.Art, _glow.Active) = mode == AutoplayMode.Auto ? (_autoIcon, true) : (_offIcon, false);
        var isNews = mode != _shown && _isSettled;
        _shown = mode;
        if (isNews)
        {
            // Whatever is said now stands in its place.
            _stillOnHint.Active = false;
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
