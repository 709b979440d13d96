using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Whether rewards are being shown, so that other screens wait with what they have to say.</summary>
public sealed class RewardSequenceModel : IModel
{
    /// <summary>Long enough to lay the next egg into its nest, or to choose the next draw.</summary>
    private const double SecondsInARow = 60;

    /// <summary>Coins and fish are the same all day, and who plays on has soon seen enough of them.</summary>
    private const double SecondsOfASitting = 600;

    /// <summary>When the player has last seen the end of each sort of sequence. Coins stay known to who hatches a dragon in between.</summary>
    private readonly Dictionary<(bool Hatches, bool HasDragons), double> _endings = [];

    /// <summary>Cleared by who has more to show on the same view; each sequence sets it again.</summary>
    public bool AutoExitNextSequence { get; set; } = true;

    public bool SequenceWillPlay { get; set; }

    /// <summary>The view of the rewards is on screen.</summary>
    public bool IsPlayingSequence { get; set; }

    /// <summary>The dragons of this sequence come out of their eggs first.</summary>
    public bool HatchesDragons { get; private set; }

    /// <inheritdoc cref="RewardSequencePayload.Nests"/>
    public IReadOnlyDictionary<string, HatchSlotType>? Nests { get; private set; }

    /// <summary>The player has read what this sequence shows.</summary>
    public bool WasListed { get; private set; }

    /// <inheritdoc cref="RewardSequencePayload.ChestId"/>
    public string? ChestId { get; private set; }

    /// <summary>The last card waits until the player has seen it.</summary>
    public bool EndsWithTap { get; private set; }

    /// <summary>All cards come once more in the end, side by side, where the player can take his time.</summary>
    public bool IsSummedUp { get; private set; }

    /// <summary>The player has just watched one like it. Who opens egg after egg wants to see what is in them, not how they open.</summary>
    public bool IsRepeated { get; private set; }

    /// <summary>The player doesn't want to watch the cards that are left one by one.</summary>
    public bool ShowsRestAtOnce { get; set; }

    /// <summary>The player has read where the rest is of what had no room. Full stores stay full for a while, and he came to be pleased.</summary>
    public bool KnowsOfMail { get; set; }

    /// <summary>The new kinds whose cards are still to come. The player owns them already, but nothing may tell before.</summary>
    public HashSet<string> KindsToCome { get; } = [];

    /// <summary>
    /// What a new level has brought. The player owns it already, but the counters leave it out until he has read of it.
    /// </summary>
    public Dictionary<ResourceType, int> GiftsToCome { get; } = [];

    /// <summary>The last level whose gifts were noted there.</summary>
    public int LevelOfGifts { get; set; }

    /// <param name="isSummedUp"><inheritdoc cref="IsSummedUp" path="/summary"/></param>
    public void Begin(RewardSequencePayload payload, bool isSummedUp)
    {
        (HatchesDragons, Nests, WasListed, ChestId, ShowsRestAtOnce) = (payload.HatchesDragons, payload.Nests, payload.WasListed, payload.ChestId, false);
        (IsSummedUp, EndsWithTap) = (isSummedUp, payload.ComesFromChest && !isSummedUp);
        IsRepeated = IsLikeLast(payload);
    }

    /// <summary>Whether the player has just watched one like it.</summary>
    public bool IsLikeLast(RewardSequencePayload payload) => _endings.TryGetValue(SortOf(payload), out var endedAt)
        && FrameTime.WatchedTime - endedAt < (HasDragons(payload) ? SecondsInARow : SecondsOfASitting)
        && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();

    public void End(RewardSequencePayload payload) => _endings[SortOf(payload)] = FrameTime.WatchedTime;

    /// <summary>What the player has waited for gets its full moment.</summary>
    public void TakeTime() => _endings.Clear();

    public void Clear()
    {
        (AutoExitNextSequence, SequenceWillPlay, IsPlayingSequence, HatchesDragons, WasListed, IsRepeated, ShowsRestAtOnce) = (true, false, false, false, false, false, false);
        (Nests, ChestId, IsSummedUp, EndsWithTap, KnowsOfMail) = (null, null, false, false, false);
        _endings.Clear();
        KindsToCome.Clear();
        GiftsToCome.Clear();
        LevelOfGifts = 0;
    }

    private static (bool Hatches, bool HasDragons) SortOf(RewardSequencePayload payload) => (payload.HatchesDragons, HasDragons(payload));

    private static bool HasDragons(RewardSequencePayload payload) => payload.Rewards.DragonsGiven.Count > 0;
}
