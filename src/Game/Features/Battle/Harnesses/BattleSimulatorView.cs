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

    /// <summary>The percentage of wins by battle, once all are played.</summary>
    public IReadOnlyDictionary<string, double>? SimulationResult { get; private set; }

    public static string GetDurationString(TimeSpan duration) => duration switch
    {
        { TotalMilliseconds: < 1000 and var milliseconds } =>
            $"{Math.Round(milliseconds, Math.Clamp(2 - (int)Math.Log10(Math.Max(milliseconds, 1)), 0, 2))} ms",
        { TotalSeconds: < 60 } => $"{duration.Seconds} s {duration.Milliseconds} ms",
        _ => $"{(int)duration.TotalMinutes} m {duration.Seconds} s {duration.Milliseconds} ms",
    };

    public void Run(int simulationCount, List<BattleData> battles, List<BattlePvpEnemy> pvpEnemies)
    {
        var model = ApplicationFacade.GetModel<BattleModel>();
        var series = new SimulationSeries(model.Content, model.PlayerTeam, simulationCount, Random.Shared.Next(), Environment.ProcessorCount);
        StartRoutine(Play(series, pvpEnemies.Count > 0 ? [() => series.PlayPvp(pvpEnemies)] : battles.ConvertAll<Action>(battle => () => series.Play([battle]))));
    }

    private IEnumerator Play(SimulationSeries series, List<Action> battles)
    {
        var (began, shown) = (TimeProvider.System.GetTimestamp(), 0);
        foreach (var (index, play) in battles.Index())
        {
            _status.Text = $"Battle {index + 1}/{battles.Count}";
            var playing = Task.Run(play);
            while (!playing.IsCompleted)
            {
                yield return null;
            }

            playing.GetAwaiter().GetResult();
            for (; shown < series.SimulationResult.Count; shown++)
            {
                var (battle, wins) = series.SimulationResult.GetAt(shown);
                _lineTemplate.Instantiate(_results).Text = $"{battle}: {wins:0.#} % won";
            }
        }

        _status.Text = $"Done in {GetDurationString(TimeProvider.System.GetElapsedTime(began))}";
        SimulationResult = series.SimulationResult;
    }
}
