using System.Collections;
using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Runs a light over the cards of a draft box. It slows down, hesitates, and stops on the prize, which the server has chosen.</summary>
public sealed partial class LotterySequence : Component
{
    private const int ItemCountSlowMotionThreshold = 5;
    private const float DecelerationMultiplier = 4;

    /// <summary>The light may stop so many seconds early.</summary>
    private const float EndWindow = 0.2f;

    [Authored] private float _timeBeforeStartSeconds = 0.25f;
    [Authored] private float _durationSeconds = 2;
    [Authored] private float _initialTimeToGoNextSeconds = 0.05f;

    /// <summary>The speed over the run, falling from 1 to 0.</summary>
    [Authored] private AnimationCurve _decelerationCurve;
    [Authored] private float _timeToDisappearSeconds = 0.5f;
    [Authored] private float _cliffHangerTimeMultiplier = 2;
    [Authored] private float _timeBeforeExitingSeconds = 1.5f;
    [Authored] private float _selectedRewardBlinkingSpeed = 0.25f;
    [Authored] private float _selectedMfxFadeTimeSeconds = 1.5f;
    [Authored] private AudioEvent? _highlightChangeSfx;
    [Authored] private AudioEvent? _highlightStopSfx;

    public void StartSequence(List<LotteryItem> lotteryItems, int chosenIndex, string rewardId, Action<string> onLotteryEndCallback) =>
        StartRoutine(Run(lotteryItems, chosenIndex, () => onLotteryEndCallback(rewardId)));

    /// <summary>The cards that are lit on the way to the prize, and for how many seconds each. The light goes round at least once.</summary>
    public IEnumerable<(int Index, float Seconds)> PlanSteps(int count, int chosenIndex)
    {
        var (interval, timer) = (GetStartingInterval(count, chosenIndex), 0f);
        for (var step = 0; ; step++)
        {
            var mayStop = step >= count && timer > _durationSeconds - EndWindow;
            if (mayStop && step % count == chosenIndex)
            {
                yield break;
            }

            var seconds = Slowed(interval, timer) * (mayStop && (step + 1) % count == chosenIndex ? _cliffHangerTimeMultiplier : 1);
            timer += seconds;
            yield return (step % count, seconds);
        }
    }

    private float Slowed(float interval, float timer) =>
        interval * (1 + (DecelerationMultiplier * (1 - _decelerationCurve.Evaluate(Math.Min(timer / _durationSeconds, 1)))));

    /// <summary>A few cards are passed slowly. Of many, the steps are shortened to make up for those that lead on to the prize.</summary>
    private float GetStartingInterval(int count, int chosenIndex)
    {
        var usual = _initialTimeToGoNextSeconds;
        if (count <= ItemCountSlowMotionThreshold)
        {
            return usual * (3 - (0.2f * count));
        }

        var steps = 1;
        for (var timer = Slowed(usual, 0); timer < _durationSeconds; timer += Slowed(usual, timer))
        {
            steps++;
        }

        var extra = (count + chosenIndex - (steps % count)) % count;
        return usual * steps / (steps + extra);
    }

    private IEnumerator Run(List<LotteryItem> items, int chosenIndex, Action ended)
    {
        yield return new WaitForSecondsRealtime(_timeBeforeStartSeconds);
        foreach (var (index, seconds) in PlanSteps(items.Count, chosenIndex))
        {
            items[index].Show();
            AudioPlayer.PlayOnce(_highlightChangeSfx);
            yield return new WaitForSeconds(seconds);
            items[index].StartDecay(_timeToDisappearSeconds);
        }

        var prize = items[chosenIndex];
        prize.Show();
        prize.StartSelectedAnim(Math.Min(_selectedMfxFadeTimeSeconds, _timeBeforeExitingSeconds));
        prize.Blink(_selectedRewardBlinkingSpeed);
        AudioPlayer.PlayOnce(_highlightStopSfx);
        AudioPlayer.PlayOnce(_highlightChangeSfx);
        yield return new WaitForSeconds(_timeBeforeExitingSeconds);
        prize.Hide();
        ended();
    }
}
