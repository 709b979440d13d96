/*
 * Keeps AchievementsModel in step with the server. A load replaces the model's list; an increment
 * computes the new total from that list, sends it and loads again. Apart from its bus connections,
 * which Dispose releases, the controller has no state of its own.
 */
using Kelvar.Core;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Fetches the achievements, and tells the server of progress in them.</summary>
public sealed class AchievementsController : IController
{
    private const string System = "GPLAY";

    private readonly BusConnections _connections = new();

    public AchievementsController()
    {
        var events = ApplicationFacade.GetEventBus<AchievementsEventBus>();
        _connections.Connect(events.LoadAchievements, OnLoadAchievements);
        _connections.Connect(events.IncrementAchievement, OnIncrementAchievement);
    }

    private static AchievementsModel Model => ApplicationFacade.GetModel<AchievementsModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void OnLoadAchievements() => Load(then: null);

    /// <summary>
    /// The model is filled before the callback runs, because the waiting increment looks at the
    /// list again.
    /// </summary>
    private static void Load(Action? then) => Backend.SendRequest(new AchievementGetRequest { Keys = [System] }).AddFulfilled(answer =>
    {
        Model.Achievements = answer.Achievements;
        then?.Invoke();
    });

    /// <summary>The server is told the new progress, so the old one has to be known first.</summary>
    private static void OnIncrementAchievement(AchievementType type, int increment)
    {
        if (Model.Achievements == null)
        {
            Load(then: () => OnIncrementAchievement(type, increment));
            return;
        }

        // A missing or negative progress counts as 0: an increment of 2 sends 5 when 3 is known,
        // and 2 when nothing is.
        var progress = Math.Max(Model.GetAchievement(type)?.Progress ?? 0, 0);
        // Loads again after success and failure alike, so the model shows what the server has
        // kept.
        Backend.SendRequest(new AchievementUpdateRequest { Key = type.ToString(), Value = progress + increment })
            .AddFulfilled(_ => OnLoadAchievements())
            .AddFailed(_ => OnLoadAchievements());
    }
}
