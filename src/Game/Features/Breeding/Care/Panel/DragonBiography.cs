/*
 * Fills the lower end of a dragon's panel: its facts, saying and anecdote, a card of itself, and a
 * card for each kind it can breed with. Show gives the previous dragon's cards back to the pool
 * and then takes new ones, so it can be called again and again without a Clear in between.
 * GetPartners searches the whole dragon database and not what the player owns; ownership decides
 * how a partner's card looks, and whether the hint appears.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>The lower end of a dragon's panel: who it is, and with whom it can breed.</summary>
public sealed partial class DragonBiography : Component
{
    [Authored] private RectTransform _cardAnchor;
    [Authored] private Label _facts;
    [Authored] private Label _quote;
    [Authored] private Label _info;
    [Authored] private GameObject _crossbreed;
    [Authored] private RectTransform _partnerAnchor;

    /// <summary>Shown with empty places.</summary>
    [Authored] private GameObject _hint;
    [Authored] private Label _breedingRequirement;

    /// <summary>
    /// Made when the first card is taken, so Clear has nothing to do before that. The dragon's own
    /// card and those of its partners share it and go back together.
    /// </summary>
    private LocalDragonCardPool? _cardPool;

    /// <summary>Its own species first, and within a species the most common.</summary>
    public static List<DragonData> GetPartners(DragonData kind) =>
    [
        .. DragonDatabase.Get().AllDragons.Where(other => BreedingPair.Of(DatabaseManager.Content, kind, other) != null && BreedingPair.CanBeParent(DatabaseManager.Content, other))
            .OrderBy(other => (other.Species != kind.Species, other.Species, other.Rarity)),
    ];

    public void Show(PlayerDragonData dragon)
    {
        var kind = dragon.Data!;
        Clear();
        _facts.Text = Numbers.Fill(
            LocalizationUtils.GetDragonFactsFormat(dragon.Id),
            Caption("name"), LocalizationUtils.GetDragonName(dragon.Id),
            Caption("species"), LocalizationUtils.GetDragonSpecies(kind.Species),
            Caption("habitat"), LocalizationUtils.GetDragonBioRegion(kind),
            Caption("fire"), LocalizationUtils.GetDragonBioFireType(kind));
        (_quote.Text, _info.Text) = (LocalizationUtils.GetDragonSaying(dragon.Id), LocalizationUtils.GetDragonAnecdote(dragon.Id));
        // A species that can't be trained gets the text about experience put before its anecdote,
        // with an empty line between.
        if (!kind.Species.CanBeTrained())
        {
            _info.Text = $"{GetLocalizedValue("global_tooltip_shp_xp")}\n\n{_info.Text}";
        }

        var card = TakeCard(_cardAnchor);
        card.ShowDragonBasics(dragon);
        card.StarTiers.ShowWithActiveTiers(dragon);
        card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        SetCrossbreedList(dragon, kind);
    }

    public void Clear() => _cardPool?.ReleaseAll();

    protected override void OnDestroyed() => Clear();

    private static string Caption(string fact) => $"<color=#9A5B34>{GetLocalizedValue("dragon_label_" + fact)}</color>";

    private DragonCardUI TakeCard(RectTransform anchor) => CardAnchors.Place((_cardPool ??= new LocalDragonCardPool()).Get(), anchor);

    private void SetCrossbreedList(PlayerDragonData dragon, DragonData kind)
    {
        var (content, player) = (DatabaseManager.Content, ApplicationFacade.GetModel<PlayerModel>());
        // A kind that can't be a parent gets an empty list without a search, which also turns the
        // requirement text on.
        var partners = BreedingPair.CanBeParent(content, kind) ? GetPartners(kind) : [];
        (_crossbreed.Active, _breedingRequirement.GameObject.Active) = (kind.Species.CanBeTrained(), partners.Count == 0);
        // Without a loaded config the sum is null, not 1. A MinBreedRarity of 2 gives the text a
        // 3.
        _breedingRequirement.Text = BreedingPair.KeepsToItself(content.Dragons, kind.Species)
            ? GetLocalizedValue("nur_leveling_possible_partners_brask_subtitle")
            : Numbers.Fill(GetLocalizedValue("breed_cannot_breed_1tstar"), (int?)OrvaneConfig.LoadedConfig?.BreedingConfig?.MinBreedRarity + 1);
        _hint.Active = false;
        foreach (var partner in partners)
        {
            var card = TakeCard(_partnerAnchor);
            // The shown dragon doesn't count as its own partner. Where its own kind is among the
            // partners, a second copy is needed; with just the one, that kind gets an empty place
            // and the hint.
            if (player.Dragons.AllDragons.FirstOrDefault(other => other.Id == partner.Id && other != dragon) is { } owned)
            {
                card.ShowOwnedDragon(owned);
                card.GetOrCreateInspector().ReadyInspection(owned, DragonTooltips.Show);
            }
            else
            {
                card.EmptyBase.Show();
                card.DragonId = partner.Id!;
                card.GetOrCreateInspector().ReadyInspection(partner, DragonTooltips.ShowMaxedWithCard);
                _hint.Active = true;
            }
        }
    }
}
