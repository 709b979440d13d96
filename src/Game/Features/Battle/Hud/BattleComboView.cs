using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Counts the matches of a move, cheers at every second one, and shakes the screen harder as they grow. There is nothing to cheer as long as
/// nobody has been hit by more than gems without a dragon.
/// </summary>
public sealed partial class BattleComboView : Component
{
    private const int FlavorCount = 5;

    [Authored, AnimationNeeds(Parameters = ["texte", "reset", "step"])] private Animator _animator;
    [Authored] private BattleVoices _voices;
    [Authored] private Label _number;
    [Authored] private Label _flavor;
    [Authored] private RectTransform[] _shakeRoots;
    [Authored] private float _hideAfterSeconds = 1;

    /// <summary>From the middle of the stage to where the words begin, and how low they reach.</summary>
    [Authored] private float _innerEdge = 272;
    [Authored] private float _lowerEdge = 650;

    private readonly BusConnections _connections = new();
    private RectTransform _enemies = null!;
    private RectTransform[] _shaken = [];
    private Routine? _shake;
    private double _hideAt = double.PositiveInfinity;
    private bool _isShown;
    private bool _hasHit;
    private bool _hasChosenSide;
    private int _strength;
    private int _uncheered;

    /// <summary>When the move was made whose matches are being counted. No time is that late while there is none.</summary>
    public double MoveBegan { get; private set; } = double.PositiveInfinity;

    /// <summary>Whether it has gone to the left because it would hide more of somebody on the right.</summary>
    public bool IsOnLeft { get; private set; }

    /// <summary>Where its words stand now, in stage units. None while there are none.</summary>
    public Rect? Words => _isShown ? Place : null;

    /// <summary>Where they stand or will stand.</summary>
    public Rect Place
    {
        get
        {
            const float height = 210;
            var width = (StageSpace.Size.X / 2) - _innerEdge;
            return new Rect(IsOnLeft ? -_innerEdge - width : _innerEdge, _lowerEdge, width, height);
        }
    }

    public void Initialize(Battle4EventBus eventBus, RectTransform field)
    {
        _enemies = field;
        _shaken = [.. _shakeRoots, field];
        _connections.Connect(eventBus.ComboChanged, (combo, _) => ComboChanged(combo));
        _connections.Connect(eventBus.ResetCombo, ComboReset);

        // The first numbers of the move rise before there is a combo, and have to keep off its place.
        _connections.Connect(eventBus.GridAction, ChooseSideAhead);
        _connections.Connect(eventBus.GridAction, () => MoveBegan = FrameTime.GameTime);

        // The last move of a battle, and one that the server takes back, end without a reset.
        _connections.Connect(eventBus.CameToRest, ComboReset);
        _connections.Connect(eventBus.CameToRest, () => (MoveBegan, _hasChosenSide) = (double.PositiveInfinity, false));

        // Whoever steps in may stand there.
        _connections.Connect(eventBus.EnemiesSpawned, (_, _) => MakeRoom());

        // Whoever speaks needs its place.
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded, MakeRoom);
        _connections.Connect(ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification, _ => MakeRoom());
    }

    public void Deinitialize() => _connections.Dispose();

    /// <summary>A dragon's shot is on its way to somebody.</summary>
    public void NoteHit()
    {
        _hasHit = true;
        Cheer();
    }

    /// <summary>A weaker shake is not felt in a stronger one.</summary>
    /// <param name="index">The step of the battle's shakes; beyond the last it is the last.</param>
    public void PlayScreenShake(int index)
    {
        if (AssetDatabase.BattleConfig.ShakeSettings is { Count: > 0 } settings && !(_shake is { IsRunning: true } && index < _strength))
        {
            _strength = index;
            _shake?.Stop();
            _shake = StartRoutine(settings[Math.Clamp(index, 0, settings.Count - 1)].DoShake(_shaken));
        }
    }

    protected override void OnFrame()
    {
        if (FrameTime.GameTime >= _hideAt)
        {
            (_hideAt, _isShown) = (double.PositiveInfinity, false);
            _animator.SetTrigger("reset");
        }
    }

    private void ComboReset()
    {
        // It also comes before the first match, whose numbers rely on the side that has been chosen.
        (MoveBegan, _hasChosenSide) = _hasHit ? (double.PositiveInfinity, false) : (MoveBegan, _hasChosenSide);
        (_hasHit, _uncheered) = (false, 0);
        _hideAt = _isShown ? Math.Min(_hideAt, FrameTime.GameTime + _hideAfterSeconds) : double.PositiveInfinity;
    }

    /// <summary>The words go at once.</summary>
    public void MakeRoom() => _hideAt = _isShown ? FrameTime.GameTime : double.PositiveInfinity;

    private void ChooseSideAhead()
    {
        ChooseSide();
        _hasChosenSide = true;
    }

    private void ChooseSide()
    {
        if (!_isShown && (GetHidden(1) > GetHidden(-1)) != IsOnLeft)
        {
            IsOnLeft = !IsOnLeft;
            Transform.LocalEulerAngles *= -1;
            Transform.AnchoredPosition *= new Vector2(-1, 1);
            _flavor.Transform.AnchoredPosition *= new Vector2(-1, 1);
        }
    }

    /// <summary>How much of the enemies the words would hide on the right (1) or on the left (-1).</summary>
    private float GetHidden(int side)
    {
        const float halfWidth = 100;
        return _enemies.GetComponentsInChildren<BattleDragon>().Where(static enemy => !enemy.IsDown).Sum(enemy =>
        {
            var (head, body) = (StageSpace.ToStage(enemy.HeadPosition), StageSpace.ToStage(enemy.Transform.Position));
            return Math.Clamp(Math.Max(head.X * side, body.X * side) + halfWidth - _innerEdge, 0, 2 * halfWidth) * Math.Max(head.Y - _lowerEdge, 0);
        });
    }

    private void ComboChanged(int combo)
    {
        if (!_hasChosenSide)
        {
            ChooseSide();
        }

        (_hideAt, _isShown) = (double.PositiveInfinity, true);
        _number.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("battle_float_combo"), combo);
        _animator.SetTrigger("texte");
        PlayScreenShake(combo - 1);
        _uncheered = combo % 2 == 0 && combo / 2 <= FlavorCount ? combo / 2 : 0;
        if (_hasHit)
        {
            Cheer();
        }
    }

    /// <summary>Not into a sentence, which stands where the cheers do, nor while somebody speaks.</summary>
    private void Cheer()
    {
        if (_uncheered > 0 && _voices.MaySpeak(BattleVoices.Matter.Reason))
        {
            _flavor.Text = LocalizationManager.GetLocalizedValue($"battle_float_combo_{_uncheered}");
            _animator.SetTrigger("step");
            _uncheered = 0;
        }
    }
}
