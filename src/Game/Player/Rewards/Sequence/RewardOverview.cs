using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a long row of cards has brought, side by side. New kinds come first.</summary>
public sealed partial class RewardOverview : Component
{
    private const float LargestScale = 1.2f;
    private static readonly Vector2 _cell = new(232, 336);

    /// <summary>By their ids, like the trust below.</summary>
    private readonly Dictionary<string, (DragonData Kind, int Amount, bool IsNew)> _dragons = [];
    private readonly Dictionary<string, (DragonData Kind, int Amount)> _trust = [];
    private readonly List<RewardSequenceResource> _resources = [];

    [Authored] private RectTransform _cards;

    /// <summary>Lets taps through, for what has nothing to tell.</summary>
    [Authored] private RectTransform _silentCards;

    /// <summary>Tells where the rest is of what had no room. There is time to read it, and whoever has skipped the cards hasn't read it there.</summary>
    [Authored] private Label _mailNote;

    private LocalDragonCardPool? _dragonCards;
    private LocalResourceCardPool? _resourceCards;
    private LocalMiscCardPool? _miscCards;
    private Action? _goOn;

    public void Add(RewardSequenceResource resource) => _resources.Add(resource);

    public void Add(DragonData kind, int amount, bool isNew)
    {
        var before = _dragons.GetValueOrDefault(kind.Id!);
        _dragons[kind.Id!] = (kind, before.Amount + amount, before.IsNew || isNew);
    }

    /// <param name="isNew">It is complete, and has brought the first dragon of its kind.</param>
    public void Add(RewardSequenceTrust trust, bool isNew)
    {
        var kind = trust.DragonData;
        if (trust.IsUnlocked)
        {
            Add(kind, 1, isNew);
        }
        else
        {
            _trust[kind.Id!] = (kind, _trust.GetValueOrDefault(kind.Id!).Amount + trust.TrustGiven);
        }
    }

    /// <param name="goOn">What a tap does, also on a dragon's card. One that is held tells about the dragon.</param>
    public void Show(Action goOn)
    {
        _goOn = goOn;
        Introductions.Remember(_dragons.Keys);
        _mailNote.GameObject.Active = _resources.Exists(static resource => resource.IsFull);
        _dragonCards ??= new(card => card.PlaceUnder(_cards));
        _resourceCards ??= new(card => card.PlaceUnder(_silentCards));
        _miscCards ??= new(card => card.PlaceUnder(_silentCards));
        Arrange(
        [
            .. _dragons.Values.OrderByDescending(static dragon => dragon.IsNew).ThenByDescending(static dragon => dragon.Kind.Rarity).Select(Deal),
            .. _trust.Values.Select(Deal),
            .. _resources.Select(Deal),
        ]);
        GameObject.Active = true;
    }

    public void Clear()
    {
        GameObject.Active = false;
        _dragonCards?.ReleaseAll();
        _resourceCards?.ReleaseAll();
        _miscCards?.ReleaseAll();
        _dragons.Clear();
        _trust.Clear();
        _resources.Clear();
    }

    private CardUiBase Deal((DragonData Kind, int Amount, bool IsNew) dragon)
    {
        var card = GetCardOf(dragon.Kind);
        var (kind, all) = (dragon.Kind, dragon.Kind.MaxTier);
        card.ShowDragonBasics(kind);
        card.StarTiers.ShowWithActiveTiers(kind.Species.CanBeTrained() ? ApplicationFacade.GetModel<PlayerModel>().Dragons.GetFewestStars(kind.Id!) : all, all);
        if (dragon.Amount > 1)
        {
            card.Count.Show(Numbers.Times(dragon.Amount));
        }

        if (dragon.IsNew)
        {
            card.NewBanner.Show();
        }

        return card;
    }

    private DragonCardUI GetCardOf(DragonData kind)
    {
        var card = _dragonCards!.Get();
        card.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.Show);
        card.EventBus.ButtonClick.Connect((_, _) => _goOn!());
        return card;
    }

    private CardUiBase Deal((DragonData Kind, int Amount) trust)
    {
        var card = GetCardOf(trust.Kind);
        card.ShowDragonTrust(trust.Kind, Numbers.Write($"+{trust.Amount}"), useLootVariant: false);
        return card;
    }

    private CardUiBase Deal(RewardSequenceResource resource)
    {
        if (resource.ContainsFreeDraftBoxPull)
        {
            var freePull = _miscCards!.Get();
            freePull.SetFreeDraftCard();
            return freePull;
        }

        var card = _resourceCards!.Get();
        card.SetCard(resource.Type, resource.Whole, resource.IsFull, locked: false);
        return card;
    }

    /// <summary>In the rows that let the cards be largest, and about as many in each.</summary>
    private void Arrange(List<CardUiBase> cards)
    {
        var (rows, scale) = Enumerable.Range(1, cards.Count).Select(count => (Rows: count, Scale: ScaleFor(count))).MaxBy(static way => way.Scale);
        foreach (var (row, line) in cards.Index().GroupBy(card => card.Index * rows / cards.Count, static card => card.Item).Index())
        {
            foreach (var (column, card) in line.Index())
            {
                card.Transform.AnchoredPosition = new Vector2(column - ((line.Count() - 1) / 2f), ((rows - 1) / 2f) - row) * _cell * scale;
                card.Transform.LocalScale = Vector3.One * scale;
            }
        }

        float ScaleFor(int count)
        {
            var columns = (cards.Count + count - 1) / count;
            return Math.Min(LargestScale, Math.Min(_cards.Size.X / (columns * _cell.X), _cards.Size.Y / (count * _cell.Y)));
        }
    }
}
