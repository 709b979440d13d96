/*
 * Runs the chest's card, from collecting keys to opening the chest. Setup stores the key count,
 * then either starts AddKeys, which fills the gauge and ends in ShowAtRest, or calls ShowAtRest
 * directly. That method draws the card from _keyCount and the remaining wait, and is also the
 * timer's callback. _filling keeps a second fill from starting, _localKeyCount tells whether there
 * are new keys to animate, and _isOpen keeps Setup from redrawing after ShowOpening, until
 * OnDisabled resets the three.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of the chest: its keys so far, and the wait until it can be opened.</summary>
public sealed partial class MissionChestDetail : Component
{
    private const string ChestIdleAnimName = "Default";
    private const string NewKeyAnimName = "NewKey";
    private const string ClaimAnimName = "Claim";
    private const string OpenAnimName = "Open";
    private const float KeyFlightSeconds = 0.5f;

    private readonly List<RectTransform> _marks = [];

    [Authored] private Label _titleText;
    [Authored] private GameObject _memberPlate;
    [Authored] private MissionChest _chest;
    [Authored] private MissionGauge _gauge;
    [Authored] private RectTransform _markTemplate;
    [Authored] private RectTransform _markRoot;

    /// <summary>The gauge's, without the button and with it.</summary>
    [Authored] private float _wideWidth;
    [Authored] private float _narrowWidth;
    [Authored] private RectTransform _gaugeKey;
    [Authored] private TimerComponent _claimableTimer;

    /// <summary>Where its keys come from, for as long as there is nothing to wait for.</summary>
    [Authored] private GameObject _hint;

    /// <summary>Over the full gauge, which many tap as if it were the button beside it.</summary>
    [Authored] private GameObject _fullTouch;
    [Authored] private Button _claimButton;
    [Authored] private Label _claimText;
    [Authored] private AudioEvent _keyProgressSfx;

    [Authored, AnimationNeeds(States = [ChestIdleAnimName, NewKeyAnimName, ClaimAnimName, OpenAnimName])]
    private AnimationPlayer _animation;

    private Action? _onOpen;
    private int _keyCount;

    /// <summary>The lid stays up until its goods have covered the screen.</summary>
    private bool _isOpen;

    /// <summary>What the gauge shows; below 0 before it has shown anything.</summary>
    private int _localKeyCount = -1;
    private Routine? _filling;

    private static MissionsModel Missions => ApplicationFacade.GetModel<MissionsModel>();

    public void Setup(int keyCount, MissionDifficulty difficulty, Action onPressOpen)
    {
        _keyCount = keyCount;
        _onOpen = onPressOpen;
        // The new count and callback are kept above, but nothing is redrawn while the chest stands
        // open.
        if (_isOpen)
        {
            return;
        }

        _memberPlate.Active = ShopUtil.IsMember;
        _titleText.Text = Localization.Get(ShopUtil.IsMember ? "global_vip_hallrim_chest" : "mission_reward_chest_title");
        _chest.Show(difficulty, ShopUtil.IsMember);
        // Fills only from a count already shown: from 2 to 3 it moves, while from -1 it rests at
        // once. During a fill neither branch runs, since AddKeys reads _keyCount itself when the
        // flight is over.
        if (_filling == null && _localKeyCount >= 0 && keyCount > _localKeyCount && GameObject.ActiveInHierarchy)
        {
            _filling = StartRoutine(AddKeys());
        }
        else if (_filling == null)
        {
            ShowAtRest();
        }
    }

    public void OnOpen()
    {
        // Checked at the moment of the tap; before the wait is over the tap does nothing here.
        if (Missions.ChestTimeLeft <= 0)
        {
            _onOpen?.Invoke();
        }
    }

    public void ShowOpening()
    {
        _isOpen = true;
        _chest.Open();
        _animation.Play(OpenAnimName);
    }

    public void OnFullTapped()
    {
        if (Missions.ChestTimeLeft <= 0)
        {
            OnOpen();
        }
        else
        {
            TellWhenItOpens();
        }
    }

    public void TellWhenItOpens() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        Localization.Format("mission_refresh_time", StringUtil.GetTimeString(Missions.ChestTimeLeft / TimeModel.SecondsToMsLong)));

    /// <param name="key">Flies from where it is to the gauge, and is hidden there.</param>
    public void OnKeyAdded(RectTransform key) => StartRoutine(Fly(key));

    /// <summary>
    /// Without clearing _filling, a fill cut short would keep Setup from drawing the card again.
    /// The -1 makes the next Setup show its count without a fill.
    /// </summary>
    protected override void OnDisabled() => (_filling, _localKeyCount, _isOpen) = (null, -1, false);

    private void ShowAtRest()
    {
        var (required, wait) = (Missions.RequiredKeys, Missions.ChestTimeLeft);
        var isFull = _keyCount >= required;
        _localKeyCount = _keyCount;
        // Has to come before SetMarks, which spreads the marks over this width.
        _gauge.Transform.SizeDelta = _gauge.Transform.SizeDelta with { X = isFull ? _narrowWidth : _wideWidth };
        _gauge.Show(_keyCount, required);
        SetMarks(required);
        (_claimButton.GameObject.Active, _claimButton.Interactable) = (isFull, wait <= 0);
        _fullTouch.Active = isFull;
        _hint.Active = !isFull && wait <= 0;
        _claimText.Text = Localization.Get(wait <= 0 ? "mission_chest_open" : "mission_chest_soon");
        _claimableTimer.SetTime(
            wait * TimeModel.MsToSeconds,
            ShowAtRest,
            Localization.Get(isFull ? "mission_refresh_time" : "mission_refresh_keys_time"));
        _chest.SetClaimable(isFull && wait <= 0);
        _animation.Play(isFull && wait <= 0 ? ClaimAnimName : ChestIdleAnimName);
    }

    private void SetMarks(int keys)
    {
        // Marks stand between keys, so 5 keys need 4. They are only added, never removed, and
        // surplus ones are hidden below.
        while (_marks.Count < keys - 1)
        {
            _marks.Add(_markTemplate.Instantiate(_markRoot));
        }

        foreach (var (index, mark) in _marks.Index())
        {
            mark.GameObject.Active = index < keys - 1;
            // With 5 keys and a width of 300 the marks stand at 60, 120, 180 and 240. Math.Max
            // keeps the divisor from being 0.
            mark.AnchoredPosition = new(_gauge.Transform.SizeDelta.X * (index + 1) / Math.Max(keys, 1), 0);
        }
    }

    private IEnumerator AddKeys()
    {
        // Waits as long as Fly takes, so that the sound and the fill start when the key arrives.
        yield return new WaitForSeconds(KeyFlightSeconds);
        AudioPlayer.PlayOnce(_keyProgressSfx);
        _animation.Play(NewKeyAnimName);
        yield return _gauge.FillTo(_keyCount, Missions.RequiredKeys);
        // Keys that came during the fill are shown by ShowAtRest, which reads _keyCount anew.
        _filling = null;
        ShowAtRest();
    }

    private IEnumerator Fly(RectTransform key)
    {
        var start = key.Position;
        key.GameObject.Active = true;
        try
        {
            for (var time = 0f; time < KeyFlightSeconds; time += FrameTime.DeltaTime)
            {
                var progress = Easing.Apply(Ease.Smooth, time / KeyFlightSeconds);
                key.Position = Vector3.Lerp(start, _gaugeKey.Position, progress);
                // Grows to 1.6 times its size at a progress of one half and shrinks back towards 1
                // by the end.
                key.LocalScale = new Vector3(new Vector2(1 + (0.6f * MathF.Sin(progress * MathF.PI))), 1);
                yield return null;
            }
        }
        finally
        {
            // In a finally, so that the key is hidden also if something throws during the flight.
            key.GameObject.Active = false;
        }
    }
}
