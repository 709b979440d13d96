/*
 * Carries out cheat commands that move a player's place on the map, his tutorials and his
 * missions. Numbers from the request are cast to enums and checked, along with the content they
 * refer to, before state is changed. Mission changes go through the player's mission slots;
 * completing them is announced by a separate message, while the other handlers return the new
 * state in their answer.
 */
using System.Globalization;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class CheatSetExplorationHandler : PlayerCommandHandler<CheatSetExplorationRequest, CheatSetExplorationResponse>
{
    protected override CheatSetExplorationResponse Handle(CheatSetExplorationRequest request, Player player)
    {
        var state = request.CheatExplorationState ?? new ExplorationState();
        // The modes must appear once each and in the order of GetValues, so a missing, repeated or
        // misplaced mode is refused. A request without a state is held to the same rule.
        CheatGate.Require(
            Enum.IsDefined(state.CurrentExplorationMode) && state.ExplorationModeStates.Select(place => place.ExplorationMode).SequenceEqual(Enum.GetValues<ExplorationMode>()),
            "A position needs a place for each mode of the map.");
        // An unknown region or an index out of range, negative ones included, ends in null here
        // and is refused by the next check.
        var chapter = player.Content.Exploration.GetRegion(state.CurrentExplorationMode, state.CurrentRegionNumber)?.Chapters?.ElementAtOrDefault(state.CurrentChapterIndex);
        CheatGate.Require(chapter?.Nodes?.ElementAtOrDefault(state.CurrentNodeIndex) != null && Enum.IsDefined(state.CurrentNodeState), "The map has no such node.");
        // The sent state replaces the stored one as a whole.
        return new CheatSetExplorationResponse { NewExplorationState = player.State.Exploration = state };
    }
}

/// <summary>A tutorial that is not done begins again at its first step.</summary>
internal sealed class CheatSetTutorialHandler : PlayerCommandHandler<CheatSetTutorialRequest, CheatSetTutorialResponse>
{
    protected override CheatSetTutorialResponse Handle(CheatSetTutorialRequest request, Player player)
    {
        var wanted = (TutorialOverallState)request.NewTutorialState;
        // No id means all tutorials. FindAll returns a separate list, which stays steady while Set
        // works on the tutorials.
        var tutorials = player.State.Tutorials.FindAll(tutorial => request.TutorialId == null || tutorial.TutorialId == request.TutorialId);
        CheatGate.Require(Enum.IsDefined(wanted) && (request.TutorialId == null || tutorials.Count > 0), $"No tutorial \"{request.TutorialId}\" can be {wanted}.");
        tutorials.ForEach(tutorial => player.Lessons.Set(tutorial.TutorialId, wanted));
        return new CheatSetTutorialResponse { TutorialStateList = player.State.Tutorials };
    }
}

internal sealed class CheatCompleteMissionsHandler : PlayerCommandHandler<CheatCompleteMissionsRequest, CheatCompleteMissionsResponse>
{
    protected override CheatCompleteMissionsResponse Handle(CheatCompleteMissionsRequest request, Player player)
    {
        var missions = player.Missions.Slots.All;
        // A claim time of 0 marks a mission whose reward is still unclaimed; claimed ones keep
        // their count.
        foreach (var mission in missions.Where(mission => mission.MissionClaimTime == 0))
        {
            // The first raw variable is the target count. For "5" a full completion sets 5, and
            // otherwise 4, leaving one step to do.
            mission.CurrentCount = int.Parse(mission.RawVariables[0], CultureInfo.InvariantCulture) - (request.FullComplete ? 0 : 1);
        }

        // The answer is empty, so the game learns the new counts from this message.
        player.Tell(new MissionsUpdated { Missions = missions });
        return new CheatCompleteMissionsResponse();
    }
}

internal sealed class CheatSetMissionHandler : PlayerCommandHandler<CheatSetMissionRequest, CheatSetMissionResponse>
{
    protected override CheatSetMissionResponse Handle(CheatSetMissionRequest request, Player player)
    {
        var type = (MissionType)request.MissionType;
        // Checked first, so that a type without a mission never reaches the slots.
        CheatGate.Require(player.Content.Missions.GetMissionFromType(type) != null, $"There is no mission of the type {type}.");
        player.Missions.Slots.Replace(request.Index, type);
        return new CheatSetMissionResponse { UpdatedMissions = player.Missions.Slots.All };
    }
}

internal sealed class CheatRerollMissionHandler : PlayerCommandHandler<CheatRerollMissionRequest, CheatRerollMissionResponse>
{
    protected override CheatRerollMissionResponse Handle(CheatRerollMissionRequest request, Player player)
    {
        // Without a type, the choice is left to Replace.
        player.Missions.Slots.Replace(request.Index, type: null);
        return new CheatRerollMissionResponse { UpdatedMissions = player.Missions.Slots.All };
    }
}
