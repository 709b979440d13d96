using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>
/// Runs tasks that don't need each other at the same time, and waits for them for a few seconds at most. Whatever takes longer goes
/// on in the background.
/// </summary>
internal sealed class SideBySideTasks : Task
{
    private const float Patience = 5;

    private readonly List<Task> _tasks = [];
    private Routine? _routine;

    public void Add(Task task) => _tasks.Add(task);

    public void Remove(Task task) => _tasks.Remove(task);

    public override void Cancel()
    {
        Abandon();
        _tasks.ForEach(static task => task.Cancel());
        base.Cancel();
    }

    protected override IEnumerator RunImpl()
    {
        Abandon();
        List<Task> tasks = [.. _tasks];
        _routine = SocialManager.Services.StartRoutine(RunAll(tasks));
        for (var left = Patience; _routine.IsRunning && left > 0; left -= FrameTime.UnscaledDeltaTime)
        {
            yield return null;
        }

        if (tasks.Find(static task => !task.Continue) is { } failed)
        {
            CopyTaskState(failed);
        }
    }

    /// <summary>What still runs from the last time would answer for another login.</summary>
    private void Abandon()
    {
        _routine?.Stop();
        _tasks.ForEach(static task => task.Stop());
    }

    private static IEnumerator RunAll(List<Task> tasks)
    {
        yield return tasks.ConvertAll(static task => task.Run()).WaitForAll();
    }
}
