/*
 * Answers the client's requests about tutorial progress: player.Lessons does the work, and the
 * handlers then read the player's state into the response. Asking for the states can also set the
 * player back, in which case the response carries the game state along with the tutorial list.
 * TutorialUpkeep reaches the same Lessons without a request.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>Tells how far the player is in the tutorials. A game that has just started goes on from the last check point.</summary>
internal sealed class GetTutorialStatesHandler : PlayerCommandHandler<GetTutorialStatesRequest, GetTutorialStatesResponse>
{
    protected override GetTutorialStatesResponse Handle(GetTutorialStatesRequest request, Player player)
    {
        player.Lessons.StartDue();
        // Rewind runs only when the client says that it has no states yet, so asking again in a
        // running game doesn't set the player back. StartDue has run by then in either case.
        if (request.TutorialStatesObtained || !player.Lessons.Rewind())
        {
            return new() { TutorialStateList = player.State.Tutorials };
        }

        var game = player.Game;
        return new()
        {
            TutorialStateList = player.State.Tutorials,
            TutorialProgressReset = true,
            UpdatedResources = game.Resources,
            UpdatedDragons = game.Dragons,
            ExplorationState = player.State.Exploration,
            Teams = game.TeamState.Teams,
            BreedSpots = game.Breeding.BreedSpots,
            Hatchery = game.Hatchery,
            Buildings = game.BuildingState,
        };
    }
}

internal sealed class ActivateTutorialStepHandler : PlayerCommandHandler<ActivateCurrentTutorialStepRequest, ActivateCurrentTutorialStepResponse>
{
    protected override ActivateCurrentTutorialStepResponse Handle(ActivateCurrentTutorialStepRequest request, Player player)
    {
        player.Lessons.Activate(request.TutorialId);
        return new() { TutorialStateList = player.State.Tutorials };
    }
}

/// <summary>Ends a step. Its gifts travel in the answer.</summary>
internal sealed class GoToNextTutorialStepHandler : PlayerCommandHandler<GoToNextTutorialStepRequest, GoToNextTutorialStepResponse>
{
    protected override GoToNextTutorialStepResponse Handle(GoToNextTutorialStepRequest request, Player player)
    {
        // The list is taken before GoOn runs, so GoOn has to change this same object for the
        // answer to show the new step.
        var answer = new GoToNextTutorialStepResponse { TutorialStateList = player.State.Tutorials };
        // When GoOn returns false, the dragons, teams and resources stay unset in the answer.
        if (player.Lessons.GoOn(request.TutorialId, request.CurrentStepId))
        {
            answer.UpdatedDragons = player.Game.Dragons;
            answer.UpdatedTeams = player.Game.TeamState.Teams;
            answer.Resources = player.Game.Resources;
        }

        return answer;
    }
}

internal sealed class TutorialUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Lessons.CatchUp();
}
