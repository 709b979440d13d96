/*
 * Runs the simulations on a worker thread and shows their results as they come in. OnEnterView
 * starts Simulate as a routine, which hands one battle at a time to the series, waits for it
 * across frames and then writes its lines. The labels and the model's results are touched only in
 * the routine, never in the worker's task.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Battle;

/// <summary>Lists how often the team wins each battle, while the simulator plays them beside the frames.</summary>
public sealed partial class BattleSimulatorView : NavigationView
{
    [Authored] private Label _status;
    [Authored] private RectTransform _results;
    [Authored] private Label _lineTemplate;

    public override bool CacheView => false;

    public override IEnumerator OnEnterView()
    {
        StartRoutine(Simulate(ApplicationFacade.GetModel<BattleModel>()));
        return End();
    }

    /// <summary>
    /// Below a second, smaller values keep more decimals: 4.237 gives "4.24 ms", 42.37 gives "42.4
    /// ms" and 450 gives "450 ms".
    /// </summary>
    public static string GetDurationString(TimeSpan duration) => duration switch
    {
        { TotalMilliseconds: < 1000 and var milliseconds } =>
            $"{Math.Round(milliseconds, Math.Clamp(2 - (int)Math.Log10(Math.Max(milliseconds, 1)), 0, 2))} ms",
        { TotalSeconds: < 60 } => $"{duration.Seconds} s {duration.Milliseconds} ms",
        _ => $"{(int)duration.TotalMinutes} m {duration.Seconds} s {duration.Milliseconds} ms",
    };

    private IEnumerator Simulate(BattleModel model)
    {
        var series = new SimulationSeries(model.Content, model.PlayerTeam, model.SimulationCount, Chance.Dice.Next(), Environment.ProcessorCount);
        // The arena fight is a single entry against the whole enemy team, so the list of content
        // battles is ignored.
        List<Action> battles = model.SetupInfo.Type == BattleType.TestPvP
            ? [() => series.PlayPvp(model.SimulatorPvpEnemies)]
            : model.SimulatorBattles.ConvertAll<Action>(battle => () => series.Play([battle]));
        model.SimulationResult.Clear();
        var began = TimeProvider.System.GetTimestamp();
        foreach (var (index, play) in battles.Index())
        {
            _status.Text = $"Battle {index + 1}/{battles.Count}";
            var playing = Task.Run(play);
            while (!playing.IsCompleted)
            {
                yield return null;
            }

            // The task is already finished, so this doesn't block; it rethrows what the battle
            // threw, which would otherwise go unnoticed.
            playing.GetAwaiter().GetResult();
            // The series gathers results over all battles, so those already copied to the model
            // are skipped. This relies on the model being cleared at the start and on new results
            // coming last.
            foreach (var (battle, wins) in series.SimulationResult.Skip(model.SimulationResult.Count))
            {
                model.SimulationResult[battle] = wins;
                _lineTemplate.Instantiate(_results).Text = $"{battle}: {wins:0.#} % won";
            }
        }

        _status.Text = $"Done in {GetDurationString(TimeProvider.System.GetElapsedTime(began))}";
    }
}
