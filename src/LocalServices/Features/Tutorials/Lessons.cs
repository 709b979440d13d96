using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The player's way through the tutorials. The game says which steps it has shown; here they bring their gifts, and a player who left in
/// the middle of one is put back to its last check point.
/// </summary>
public sealed class Lessons(Player player)
{
    public const string Basic = "Basic";
    public const string Hatchery = "Hatchery";
    public const string Breeding = "Breeding";
    public const string Arena = "Arena";
    public const string Guilds = "Guilds";

    private const string TrainingStep = "TapTrain1";
    private const string PairStep = "TapPair";
    private const string VillageStep = "ThruskIntroAnimation";

    private static readonly string[] All = [Basic, Hatchery, Breeding, Arena, Guilds];

    /// <summary>
    /// The first dragons stand in the middle. The fourth is a healer and comes last: from left to right the battle reminds a beginner of
    /// whoever is ready, and there is seldom somebody to heal yet.
    /// </summary>
    private static readonly int[] TeamPlaces = [1, 2, 3, 4, 0];

    private List<TutorialState> States => player.State.Tutorials;

    private bool HasWonFirstBattle => player.State.Exploration is not { CurrentNodeIndex: 0, CurrentNodeState: < NodeState.BattleWon };

    public bool IsIn(string tutorial) => Find(tutorial)?.OverallState == TutorialOverallState.Started;

    /// <summary>For a player who begins with the first tutorial.</summary>
    public void Enrol()
    {
        SetAll(_ => TutorialOverallState.NotStarted);
        Set(Basic, TutorialOverallState.Started);
        player.Game.TeamState.Teams.Add(new PlayerTeamData());
        FillTeam();
        player.Village.Buildings.BuildingsLevelsEntryPoint.Single(building => building.Building == (int)BuildingType.Fishery).NewUnlock = true;
    }

    public void PassAll() => SetAll(_ => TutorialOverallState.Done);

    /// <summary>A player from before the tutorials is taught only what his level has not opened yet.</summary>
    public void CatchUp()
    {
        if (States.Count == 0)
        {
            SetAll(tutorial => player.PlayerLevel >= LevelOf(tutorial) ? TutorialOverallState.Done : TutorialOverallState.NotStarted);
        }
    }

    /// <summary>Starts those that the player's level has opened.</summary>
    public void StartDue()
    {
        foreach (var state in States.FindAll(state => state.OverallState == TutorialOverallState.NotStarted && IsDue(state.TutorialId)))
        {
            Set(state.TutorialId, TutorialOverallState.Started);
        }
    }

    /// <summary>Puts a tutorial at its beginning or at its end. One without steps has nothing to begin with.</summary>
    public void Set(string tutorial, TutorialOverallState overall)
    {
        var (state, steps) = (Require(tutorial), StepsOf(tutorial));
        state.OverallState = steps.Count == 0 && overall == TutorialOverallState.Started ? TutorialOverallState.Done : overall;
        (state.CurrentStepId, state.CurrentStepState) = ((overall == TutorialOverallState.Done ? steps.LastOrDefault() : steps.FirstOrDefault())?.Id ?? "", TutorialStepState.Inactive);
        if (player.State.CheckPoint?.TutorialId == tutorial)
        {
            player.State.CheckPoint = null;
        }
    }

    /// <summary>A check point is noted when it is shown: only then has all happened that the steps before it have set off.</summary>
    public void Activate(string tutorial)
    {
        var state = Require(tutorial);
        if (state is not { OverallState: TutorialOverallState.Started, CurrentStepState: TutorialStepState.Inactive })
        {
            return;
        }

        state.CurrentStepState = TutorialStepState.Active;
        if (StepsOf(tutorial).Find(step => step.Id == state.CurrentStepId)?.CheckPointInfo?.IsCheckPoint == true)
        {
            player.State.CheckPoint = CheckPoint.Of(player, state);
        }
    }

    /// <summary>Goes to the step after the reported one. A report that comes again moves and gives nothing.</summary>
    /// <returns>Whether the game may lack something that the player has been given.</returns>
    public bool GoOn(string tutorial, string reportedStep)
    {
        var (state, steps) = (Require(tutorial), StepsOf(tutorial));
        var (reported, current) = (steps.FindIndex(step => step.Id == reportedStep), steps.FindIndex(step => step.Id == state.CurrentStepId));
        if (reported < 0 || state.OverallState == TutorialOverallState.NotStarted)
        {
            throw new CommandException($"The player is at no step \"{reportedStep}\" of the tutorial {tutorial}.", CommandException.ServerError);
        }

        if (reported < current || state.OverallState == TutorialOverallState.Done)
        {
            return true;
        }

        // A check point that was never shown would let its gift be had again at each start.
        Activate(tutorial);
        var hasGiven = false;
        foreach (var ended in steps[Math.Max(current, 0)..(reported + 1)])
        {
            hasGiven |= GiveFor($"{tutorial} {ended.Id}") != null;
        }

        hasGiven |= tutorial == Basic && FillTeam();
        if (steps.ElementAtOrDefault(reported + 1) is not { } next)
        {
            Set(tutorial, TutorialOverallState.Done);
            return hasGiven;
        }

        (state.CurrentStepId, state.CurrentStepState) = (next.Id!, TutorialStepState.Inactive);
        return hasGiven | (next.Id == PairStep && Provide(next.Dragons));
    }

    /// <summary>Gives the reward "tutorial OCCASION", if the content has one. A check point would not take back what waits in the mailbox.</summary>
    public RewardPayload? GiveFor(string occasion)
    {
        if (player.Content.Rewards.GetEntityByName($"tutorial {occasion}") is not { } gift)
        {
            return null;
        }

        player.Rewards.OverfillsStores = true;
        var given = player.Rewards.Give(gift);
        player.Rewards.OverfillsStores = false;
        return given;
    }

    /// <summary>What the player gains beside a lesson stays when he is put back to a check point: he can't have it again.</summary>
    public RewardPayload Keep(RewardPayload gained)
    {
        player.State.CheckPoint?.Add(gained);
        return gained;
    }

    /// <summary>
    /// What a lesson has had the player do stays done, such as a battle that is won, also when the game is closed before the next check point
    /// is shown: the start leads there at once. Where none is left, only the farewell is missing, and the start ends the lesson.
    /// </summary>
    public void Secure(string tutorial)
    {
        if (player.State.CheckPoint?.TutorialId != tutorial || !IsIn(tutorial))
        {
            return;
        }

        // The last step of a battle may have ended already, so that the check point is due but not shown.
        var (state, steps) = (Require(tutorial), StepsOf(tutorial));
        var begun = steps.FindIndex(step => step.Id == state.CurrentStepId) + (state.CurrentStepState == TutorialStepState.Inactive ? 0 : 1);
        var next = steps.Skip(begun).FirstOrDefault(static step => step.CheckPointInfo?.IsCheckPoint == true) ?? steps[^1];
        player.State.CheckPoint = CheckPoint.Of(player, new TutorialState { TutorialId = tutorial, CurrentStepId = next.Id! });
    }

    /// <summary>Other dragons may be trained on the way, too.</summary>
    public void SecureTraining(PlayerDragonData pupil)
    {
        if (Find(Basic)?.CurrentStepId == TrainingStep && StepsOf(Basic).Single(static step => step.Id == TrainingStep).Dragons.Contains(pupil.Id))
        {
            Secure(Basic);
        }
    }

    /// <summary>For the start of the game, which can go on with a tutorial only at a check point.</summary>
    /// <returns>Whether the player was put back.</returns>
    public bool Rewind()
    {
        // Who has fought his duel has learned what there is to learn.
        if (IsIn(Arena) && player.Arena.Shared.BattleHistory.Exists(battle => battle.IsOffensiveBattle()))
        {
            Set(Arena, TutorialOverallState.Done);
        }

        var checkPoint = player.State.CheckPoint;
        States.FindAll(state => state.OverallState == TutorialOverallState.Started).ForEach(state => Set(state.TutorialId, TutorialOverallState.Started));
        if (IsIn(Breeding) && HasBuiltBreederyBefore(checkPoint))
        {
            Set(Breeding, TutorialOverallState.Done);
        }

        if (checkPoint == null || !IsIn(checkPoint.TutorialId))
        {
            return false;
        }

        // The arena's tutorial lets the player do other things meanwhile, and those he must not lose.
        if (checkPoint.TutorialId != Arena)
        {
            checkPoint.Restore(player);
        }

        var (state, isKnown) = (Require(checkPoint.TutorialId), StepsOf(checkPoint.TutorialId).Exists(step => step.Id == checkPoint.StepId));
        if (checkPoint.TutorialId == Basic && !(isKnown && checkPoint.Order == CheckPoint.CurrentOrder) && HasWonFirstBattle)
        {
            GoToVillage(state);
            return true;
        }

        if (StepsOf(checkPoint.TutorialId)[^1].Id == checkPoint.StepId)
        {
            Set(checkPoint.TutorialId, TutorialOverallState.Done);
            return true;
        }

        if (isKnown)
        {
            state.CurrentStepId = checkPoint.StepId;
        }

        // Nor what he does before he goes back to where the lesson waits for him.
        player.State.CheckPoint = AwaitsPlayer(state) ? null : checkPoint;
        return true;
    }

    /// <summary>
    /// For who began when the battles and gifts of the first tutorial had other places: its steps would wait for a battle that he has won.
    /// He has at once the dragons that he would have by then, and fights what is left of the battles on his own.
    /// </summary>
    private void GoToVillage(TutorialState state)
    {
        state.CurrentStepId = VillageStep;
        Provide(StepsOf(Basic).Single(static step => step.Id == VillageStep).Dragons);
        FillTeam();
        player.State.CheckPoint = CheckPoint.Of(player, state);
    }

    /// <summary>The lesson waits for the house to be built, which it never is again.</summary>
    private bool HasBuiltBreederyBefore(CheckPoint? checkPoint)
    {
        var isOfLesson = checkPoint?.TutorialId == Breeding;
        var village = isOfLesson ? checkPoint!.Buildings : player.Village.Buildings;
        return (!isOfLesson || checkPoint!.StepId == StepsOf(Breeding)[0].Id)
            && village.BuildingsLevelsEntryPoint.Exists(static house => house is { Building: (int)BuildingType.Breedery, Level: > 0, NewUnlock: false });
    }

    private bool AwaitsPlayer(TutorialState state) =>
        player.Content.Tutorials.GetTutorialById(state.TutorialId) is { MeetingPlace: not null, TutorialSteps: [var first, ..] } && first.Id == state.CurrentStepId;

    private TutorialState? Find(string tutorial) => States.Find(state => state.TutorialId == tutorial);

    private TutorialState Require(string tutorial) => Find(tutorial) ?? throw new CommandException($"There is no tutorial \"{tutorial}\".", CommandException.ServerError);

    private List<TutorialStepInfo> StepsOf(string tutorial) => player.Content.Tutorials.GetTutorialById(tutorial)?.TutorialSteps ?? [];

    private void SetAll(Func<string, TutorialOverallState> overallOf)
    {
        player.State.Tutorials = [.. All.Select(tutorial => new TutorialState { TutorialId = tutorial })];
        Array.ForEach(All, tutorial => Set(tutorial, overallOf(tutorial)));
    }

    /// <summary>None leads to a gate that is shut.</summary>
    private bool IsDue(string tutorial) => tutorial switch
    {
        Arena => player.IsOpen(Feature.Arena),
        Guilds => player.IsOpen(Feature.Guild),
        _ => player.PlayerLevel >= LevelOf(tutorial),
    };

    private int LevelOf(string tutorial) => tutorial switch
    {
        Basic => 1,
        Hatchery => LevelOf(BuildingType.Hatchery),
        Breeding => LevelOf(BuildingType.Breedery),
        Arena => LevelOf(Feature.Arena),
        Guilds => LevelOf(Feature.Guild),
        _ => int.MaxValue,
    };

    private int LevelOf(BuildingType building) => player.Content.Buildings.Get(building, 1)?.Upgrade?.PlayerMinLevel ?? int.MaxValue;

    private int LevelOf(Feature feature) => player.Content.Options.GetFeatureUnlockLevel(feature) is >= 0 and var level ? level : int.MaxValue;

    /// <summary>In the first tutorial every dragon that can fight joins the team by itself.</summary>
    private bool FillTeam()
    {
        var members = player.Game.TeamState.Teams[0].Dragons;
        var idle = player.Game.Dragons.Where(dragon => player.CanFight(dragon) && !members.Exists(member => member.Uid == dragon.Uid));
        var joining = idle.Zip(TeamPlaces.Except(members.Select(member => member.Position)), (dragon, place) => new PlayerTeamData.Member { Uid = dragon.Uid, Position = place }).ToList();
        members.AddRange(joining);
        return joining.Count > 0;
    }

    /// <summary>The game takes any dragon of the kinds that a step names, so there must be one, and none too young.</summary>
    private bool Provide(IReadOnlyList<string> kinds)
    {
        var missing = kinds.Except(player.Game.Dragons.Select(dragon => dragon.Id)).ToList();
        var babies = player.Game.Dragons.FindAll(dragon => dragon.Tier == 0 && kinds.Contains(dragon.Id));
        missing.ForEach(kind => player.Rewards.GiveDragon(kind));
        babies.ForEach(baby => (baby.Tier, baby.AbilityRank) = (1, 1));
        return missing.Count + babies.Count > 0;
    }
}
