using Kelvar.Core.Chains;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Notices when the boot doesn't get on, and what it waits for.</summary>
public sealed class BootWatch(Chain bootChain)
{
    /// <summary>Seconds without any progress after which the player is told.</summary>
    public const float Patience = 30f;

    private (float Progress, string Steps) _last;
    private float _idleTime;

    /// <summary>The step that doesn't answer; none while the boot gets on.</summary>
    public string? WaitingFor { get; private set; }

    private static bool IsPlayerAsked =>
        CorePopup.OpenCount > 0 || (ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var navigation) && navigation.CurrentPopup != null);

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        var steps = FindRunningSteps(bootChain).ToList();
        var now = (bootChain.Progress, string.Join(", ", steps.Select(static step => step.Name)));
        if (now != _last || steps.Count == 0 || IsPlayerAsked)
        {
            _last = now;
            _idleTime = 0f;
            WaitingFor = null;
            return;
        }

        // Frame time, because real time also passes while the computer sleeps.
        _idleTime += FrameTime.UnscaledDeltaTime;
        if (WaitingFor == null && _idleTime >= Patience)
        {
            WaitingFor = ChooseCulprit(steps).Name;
            Log.Warning($"The boot has waited {Patience} seconds for: {now.Item2}");
        }
    }

    public static IEnumerable<ChainStep> FindRunningSteps(ChainBase chain)
    {
        var running = chain.Where(static step => step.CurrentState == ChainStepState.InProgress);
        return running.SelectMany(static step => step is ChainBase inner ? FindRunningSteps(inner) : [step]);
    }

    /// <summary>Routines mostly wait for what another step does.</summary>
    private static ChainStep ChooseCulprit(List<ChainStep> steps) => steps.Find(static step => step is not EnumeratorChainStep) ?? steps[0];
}
