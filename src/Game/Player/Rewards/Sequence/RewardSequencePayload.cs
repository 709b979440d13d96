using Kelvar.Data;

namespace Kelvar;

/// <summary>What to show of a gain, next to what the player had before it.</summary>
/// <param name="newDragonIds">The kinds that the player never owned before.</param>
/// <param name="previousTrust">The trust of each dragon before.</param>
/// <param name="previousDraftMeterPoint">The points of the draft meter before, if they have changed.</param>
public sealed class RewardSequencePayload(
    RewardPayload rewards,
    IEnumerable<string>? newDragonIds,
    IReadOnlyDictionary<string, int> previousTrust,
    int? previousDraftMeterPoint = null,
    bool containsFreeDraftBoxPull = false)
{
    public RewardPayload Rewards { get; } = rewards;

    public IReadOnlyCollection<string> NewDragonIds { get; } = newDragonIds?.ToList() ?? [];

    public IReadOnlyDictionary<string, int> PreviousTrust { get; } = previousTrust;

    public int? PreviousDraftMeterPoint { get; } = previousDraftMeterPoint;

    public bool ContainsFreeDraftBoxPull { get; } = containsFreeDraftBoxPull;

    /// <summary>Whether the player is asked something that he wasn't when he wanted this. The cards would close the question, and wait until he has answered.</summary>
    public Func<bool>? HasNewQuestion { get; init; } = ScreenGate.HasNewQuestion;

    /// <summary>Whether the dragons have yet to come out of their eggs.</summary>
    public bool HatchesDragons { get; init; }

    /// <summary>Whether several dragons hatch of whom the player knows some, so that he would wait long for the others.</summary>
    public bool HatchesMoreOfTheSame
    {
        get
        {
            const int fewestInRow = 3;
            const int fewestKnown = 2;
            var unseen = NewDragonIds.ToHashSet();
            return HatchesDragons && Rewards.DragonsGiven.Count >= fewestInRow
                && Rewards.DragonsGiven.Count(given => !unseen.Remove(given.Dragon!.Id!) && given.Dragon!.Rarity < DragonRarity.Rare) >= fewestKnown;
        }
    }

    /// <summary>The nests in which they lie, by the dragon's kind, as far as the player has seen them.</summary>
    public IReadOnlyDictionary<string, HatchSlotType>? Nests { get; init; }

    /// <summary>Whether the player has just seen all of it in a panel, so that its resources need no card each.</summary>
    public bool WasListed { get; init; }

    /// <summary>Whether only the cards tell what it is, as of a chest, a box or a surprise. The last one stays until the player has seen it.</summary>
    public bool ComesFromChest
    {
        get => field || ChestId != null;
        init;
    }

    /// <summary>The chest that opens before the cards, which then come out of it. None for what was in no chest, or in one that the player has just seen open.</summary>
    public string? ChestId { get; init; }

    /// <summary>Whether its resources are shown side by side.</summary>
    public bool ComesTogether
    {
        get => field || WasListed;
        init;
    }

    /// <summary>Whether the view closes after the last card.</summary>
    public bool AutoExit { get; set; } = true;

    /// <summary>Whether the player may be asked for a rating after the last card.</summary>
    public bool CanRate { get; set; } = true;
}

/// <summary>The parts of a reward sequence that a feature asks for.</summary>
[Flags]
public enum RewardSequenceStep
{
    ShowView = 1,
    Execute = 2,

    /// <summary>Tells the flows that wait for it that this presentation is over.</summary>
    MoveSequence = 4,
    PlayAllSteps = ShowView | Execute | MoveSequence,
}

/// <summary>The card of a resource, or of a free pull from the draft box.</summary>
/// <param name="IsFull">The player had no room for all of it; the amount is what waits in his mail.</param>
public sealed record RewardSequenceResource(ResourceType Type, int Amount, bool IsFull = false, bool ContainsFreeDraftBoxPull = false)
{
    /// <summary>All that was given, with or without room for it.</summary>
    public int Whole { get; init; } = Amount;

    /// <summary>Whether the player reads here that something waits in his mail. Once is enough, however many stores are full.</summary>
    public bool TellsOfMail { get; init; }

    /// <summary>The resources that are shown beside this one, and leave with it.</summary>
    public IReadOnlyList<RewardSequenceResource> Others { get; init; } = [];
}

/// <summary>The card of the trust that a dragon has gained.</summary>
/// <param name="IsUnlocked">This completes the dragon's trust.</param>
public sealed record RewardSequenceTrust(DragonData DragonData, int TrustGiven, int NewTrustValue, bool IsUnlocked);
