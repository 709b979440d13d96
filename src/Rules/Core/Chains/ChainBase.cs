/*
 * Holds the steps and the state that sequential and parallel chains share. A derived chain decides
 * in Update which steps advance, then calls UpdateProgress, which either completes the chain or
 * sums up its progress. As a chain is itself a step, chains nest, and a timing report descends
 * through them with one more indent per level.
 */
using System.Collections;
using System.Globalization;
using System.Text;

namespace Kelvar.Core.Chains;

/// <summary>A step made of steps. Its progress is the weighted sum of theirs.</summary>
public abstract class ChainBase(string name, float weight) : ChainStep(name, weight), IChain, IEnumerable<ChainStep>
{
    /// <summary>The column of a timing report in which a chain's total time stands.</summary>
    private const int TimeColumn = 8;

    protected List<ChainStep> Steps { get; } = [];

    public bool IsFlaggedForRemoval { get; set; }

    public bool IsCompleted { get; private set; }

    private protected abstract string Kind { get; }

    public void Add(ChainStep step) => Steps.Add(step);

    /// <summary>
    /// A parent updates only steps in progress, so a nested chain must say here that it has begun.
    /// </summary>
    public override void EnterStep()
    {
        base.EnterStep();
        CurrentState = ChainStepState.InProgress;
    }

    /// <summary>The time that the chain spent outside its steps.</summary>
    public abstract float GetSelfTime();

    public override void LogToBuilder(StringBuilder builder, int indent)
    {
        // The commas before and after the name add up to TimeColumn, which keeps the times
        // aligned: at indent 2, two stand before it and six after.
        builder.Append(',', indent)
            .Append(CultureInfo.InvariantCulture, $"{Name} ({Kind})")
            .Append(',', Math.Max(0, TimeColumn - indent))
            .Append(CultureInfo.InvariantCulture, $"{FormatTime(TotalTime)}, {FormatTime(GetSelfTime())}, {EnterTime}, {ExitTime}")
            .AppendLine();
        foreach (var step in Steps)
        {
            step.LogToBuilder(builder, indent + 1);
        }
    }

    public IEnumerator<ChainStep> GetEnumerator() => Steps.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private protected void UpdateProgress(bool allCompleted)
    {
        if (allCompleted)
        {
            IsCompleted = true;
            Complete();
            return;
        }

        // With weights of 0.5 each, one finished step and one halfway give 0.5 + 0.25 = 0.75. The
        // cap matters when the weights add up to more than 1.
        var sum = 0f;
        foreach (var step in Steps)
        {
            sum += step.CalculatedProgress();
        }

        Progress = Math.Min(sum, 1f);
    }
}
