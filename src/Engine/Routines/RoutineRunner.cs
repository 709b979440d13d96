using System.Collections;

namespace Kelvar.Engine;

/// <summary>Steps all running routines, in the order in which they were started.</summary>
public sealed class RoutineRunner
{
    private readonly List<Routine> _routines = [];

    /// <summary>
    /// Starts a routine; its first step runs inside this call. It ends with its owner's object: when that is deactivated or destroyed.
    /// Without an owner it runs until it ends by itself or is stopped.
    /// </summary>
    public Routine Start(IEnumerator steps, Component? owner = null)
    {
        var routine = new Routine(steps, owner);
        if (owner is { GameObject.ActiveInHierarchy: false })
        {
            Stage.Current.Report($"{owner} cannot run a routine while it is inactive", new InvalidOperationException(steps.ToString()));
            routine.Stop();
            return routine;
        }

        routine.Step();
        if (routine.IsRunning)
        {
            _routines.Add(routine);
        }

        return routine;
    }

    public void StopAll(Component owner)
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (_routines[i].Owner == owner)
            {
                _routines[i].Stop();
            }
        }
    }

    internal void StopAll(GameObject owner)
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (_routines[i].Owner?.GameObject == owner)
            {
                _routines[i].Stop();
            }
        }
    }

    internal void Step()
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (CanStep(_routines[i]))
            {
                _routines[i].StepInFrame();
            }
        }

        _routines.RemoveAll(static routine => !routine.IsRunning);
    }

    internal void StepEndOfFrame()
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (_routines[i].WaitsForEndOfFrame && CanStep(_routines[i]))
            {
                _routines[i].Step();
            }
        }
    }

    private static bool CanStep(Routine routine) => routine.IsRunning && routine.Owner is not { Exists: false };
}
