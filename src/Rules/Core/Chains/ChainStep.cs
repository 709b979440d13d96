using System.Globalization;
using System.Text;
using Kelvar.Engine;

namespace Kelvar.Core.Chains;

public enum ChainStepState
{
    Invalid = -1,
    Waiting = 0,
    InProgress = 1,
    Completed = 2,
}

/// <summary>A named, weighted step of a chain. Its parent enters it, updates it while it is in progress, and leaves it.</summary>
public abstract class ChainStep(string name, float weight)
{
    /// <summary>The column of a timing report in which a step's total time stands.</summary>
    private const int TimeColumn = 9;

    private readonly float _weight = weight;

    /// <summary>Real seconds since the start of the program.</summary>
    public float EnterTime { get; private set; }

    public float ExitTime { get; private set; }

    public virtual string Name { get; } = name;

    public ChainStepState CurrentState { get; protected set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; protected set; }

    public virtual float TotalTime => ExitTime - EnterTime;

    public virtual void EnterStep() => EnterTime = (float)FrameTime.RealtimeSinceStartup;

    public virtual void LeaveStep() => ExitTime = (float)FrameTime.RealtimeSinceStartup;

    public virtual void Update(float deltaTime)
    {
    }

    public void Init() => Progress = 0f;

    /// <summary>The step's share of its parent's progress.</summary>
    public float CalculatedProgress() => Math.Clamp(_weight * Progress, 0f, 1f);

    /// <summary>Whole milliseconds as text.</summary>
    public static string FormatTime(float seconds) =>
        MathF.Round(seconds * 1000f).ToString("F0", CultureInfo.InvariantCulture);

    /// <summary>Writes the step's line of a timing report, a comma-separated table.</summary>
    public virtual void LogToBuilder(StringBuilder builder, int indent) =>
        builder.Append(',', indent)
            .Append(CultureInfo.InvariantCulture, $"{Name} ({GetType().Name})")
            .Append(',', Math.Max(0, TimeColumn - indent))
            .Append(CultureInfo.InvariantCulture, $"{FormatTime(TotalTime)}, {EnterTime}, {ExitTime}")
            .AppendLine();

    protected void Complete()
    {
        CurrentState = ChainStepState.Completed;
        Progress = 1f;
    }
}
