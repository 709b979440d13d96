/*
 * Shows how many turns are left and calls back once the new number has been seen. TurnCountChanged
 * starts one of two routines: Spin, which turns the number where it stands, or Announce, which
 * runs Spin over the board and then brings the counter back to its bar. Fly and Place move it by a
 * share from 0 to 1. Write sets number and colour at once, and BattleUi also calls it directly.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The turns that are left against an alpha. At the start, and when they begin to run out, the counter leaves its bar and shows itself
/// large over the board.
/// </summary>
public sealed partial class BattleTurnCounter : Component
{
    [Authored] private RectTransform _counter;
    [Authored, AnimationNeeds(Parameters = ["turn"], Events = ["Decrease"])] private Animator _turnCountAnimator;
    [Authored] private Label _text;
    [Authored] private Label _word;
    [Authored] private Picture _dial;
    [Authored] private Veil _boardVeil;
    [Authored] private RectTransform _alphaTurnStartAnchor;
    [Authored] private float _turnCountTweenDuration = 0.4f;
    [Authored] private float _turnCountBigScale = 2.4f;
    [Authored] private int _redAlertTurnsRemaining = 5;
    [Authored] private Color _alertColor;
    [Authored] private AudioEvent _turnSfx;
    [Authored] private AudioEvent _alertSfx;

    /// <param name="shown">Called exactly once.</param>
    public void TurnCountChanged(int turns, Action shown)
    {
        // Read before the object is made active, since afterwards the first call could not be told
        // from later ones.
        var isFirst = !GameObject.Active;
        GameObject.Active = true;
        StartRoutine(isFirst || turns == _redAlertTurnsRemaining ? Announce(turns, isFirst, shown) : Spin(turns, shown));
    }

    public void Write(int turns)
    {
        _text.Text = turns.ToString(CultureInfo.InvariantCulture);
        // With the default of 5, a 6 is white, while 5 and less have the alert colour.
        _text.Color = _word.Color = turns > _redAlertTurnsRemaining ? Color.White : _alertColor;
    }

    private IEnumerator Spin(int turns, Action? shown)
    {
        _turnCountAnimator.SetTrigger("turn");
        // The old number stays until the animation reaches this event, so the digits change within
        // the turn.
        yield return _turnCountAnimator.WaitForEvent("Decrease");
        Write(turns);
        BattleSounds.Play(turns > _redAlertTurnsRemaining ? _turnSfx : _alertSfx);
        shown?.Invoke();
    }

    private IEnumerator Announce(int turns, bool isFirst, Action shown)
    {
        const float secondsToRead = 0.45f;
        _boardVeil.Show();
        if (isFirst)
        {
            Write(turns);
            Place(1);
        }
        else
        {
            yield return Fly(0, 1);
        }

        // No callback goes in here: shown has to wait until the counter is back in its bar.
        yield return Spin(turns, null);
        yield return new WaitForSeconds(secondsToRead);
        _boardVeil.Hide();
        yield return Fly(1, 0);
        shown();
    }

    private IEnumerator Fly(float from, float to)
    {
        for (var passed = 0f; passed < _turnCountTweenDuration; passed += FrameTime.DeltaTime)
        {
            Place(float.Lerp(from, to, Easing.Apply(Ease.Smooth, passed / _turnCountTweenDuration)));
            yield return null;
        }

        // The last step of the loop may fall short of the end, so it is set exactly here. With a
        // duration of 0 the loop is skipped and this alone moves the counter.
        Place(to);
    }

    /// <param name="share">0 in the bar, 1 over the board.</param>
    private void Place(float share)
    {
        _counter.Position = Vector3.Lerp(Transform.Position, _alphaTurnStartAnchor.Position, share);
        _counter.LocalScale = new Vector3(new Vector2(float.Lerp(1, _turnCountBigScale, share)), 1);
        (_dial.Enabled, _dial.Color) = (share > 0, Color.White.WithAlpha(Math.Min(3 * share, 1)));
    }
}
