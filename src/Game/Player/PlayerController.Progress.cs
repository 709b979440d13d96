/*
 * Fetches the player's place on the map and the state of the tutorials, and stores the answers in
 * their models. A tutorial answer can also carry a check point, which TakeCheckPoint writes over
 * the player's present state before TutorialStatesReceived is raised. Each request hands itself to
 * the error handler as the action to retry.
 */
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Where the player is on the map and in the tutorials, which the boot asks for.</content>
public sealed partial class PlayerController
{
    private static void RequestExplorationData() => Backend.GetExplorationData(new GetExplorationDataRequestV2())
        .AddFulfilled(answer => ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(answer.ExplorationState))
        .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, RequestExplorationData, inBootstrap: false));

    private static void RequestTutorialStates() => Backend.GetTutorialStates(new GetTutorialStatesRequest())
        .AddFulfilled(TakeTutorialStates)
        .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, RequestTutorialStates, inBootstrap: false));

    private static void TakeTutorialStates(GetTutorialStatesResponse answer)
    {
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        tutorials.UpdateTutorialStates(answer.TutorialStateList);
        tutorials.TutorialProgressWasReset = answer.TutorialProgressReset;
        tutorials.TutorialStatesObtained = true;
        tutorials.UpdateGuildTutorial();
        tutorials.UpdateArenaTutorial();
        // Comes before the event, so that its listeners already find the restored resources,
        // dragons and teams.
        TakeCheckPoint(answer);
        ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived.Invoke();
    }

    /// <summary>A player who was put back to a check point has again what was there then.</summary>
    private static void TakeCheckPoint(GetTutorialStatesResponse answer)
    {
        var player = Player;
        // Here and below, null means that this part wasn't put back and stays as it is. Resources
        // go first, because SetDragons works out from the fish whether a breeding can start.
        if (answer.UpdatedResources is { } resources)
        {
            player.SetResources(resources);
        }

        if (answer.UpdatedDragons is { } dragons)
        {
            player.SetDragons(dragons);
        }

        if (answer.ExplorationState is { } position)
        {
            ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(position);
        }

        if (answer.Teams is { } teams)
        {
            // Taken even while the player is editing teams, unlike in a full state.
            player.SetTeams(teams);
        }

        // Replaces only the spots that are given; the others stay.
        answer.BreedSpots?.ForEach(spot => player.BreedSpots[spot.Id] = spot);
        player.Hatchery = answer.Hatchery ?? player.Hatchery;
        // The setter runs even without new buildings. It drops the breeding cache and announces
        // the running upgrades.
        player.BuildingsState = answer.Buildings ?? player.BuildingsState;
    }
}
