using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The tooltip of a resource: what it is for, where to get it, and how much of it the player can store. Of scales it tells which they are, and how many he has.</summary>
public sealed partial class ResourcePreviewPanel : Component
{
    /// <summary>With more places than this a second row begins.</summary>
    private const int PlacesInOneRow = 4;

    /// <summary>Stands in the list of uses for what the shop always sells for the resource.</summary>
    private const string GoodsKey = "tooltip_goods";

    /// <summary>Takes the time in which one point comes back.</summary>
    private const string EnergyKey = "tooltip_puzzleenergy_use_1";

    [Authored] private ImageComponentBlock _resourceImage;
    [Authored] private TextComponentBlock _resourceName;
    [Authored] private TextComponentBlock _usedToText;
    [Authored] private TextComponentBlock _capacityText;
    [Authored] private ObjectComponentBlock _capacityBlock;

    /// <summary>Leads to the draw that takes the token.</summary>
    [Authored] private GameObject _toDraw;

    /// <summary>All that is about the places, but for their second row.</summary>
    [Authored] private GameObject[] _getThem = [];
    [Authored] private RectTransform _getThemRow1;
    [Authored] private RectTransform _getThemRow2;

    private readonly List<GameObject> _getThemObjects = [];
    private Gacha? _draw;

    private List<ComponentBlockBase> AllBlocks => field ??= [_resourceImage, _resourceName, _usedToText, _capacityText, _capacityBlock];

    /// <summary>All scales have one name.</summary>
    public static string GetResourceName(ResourceType resourceType) =>
        resourceType is >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless
            ? LocalizationManager.GetLocalizedValue("global_scale")
            : LocalizationUtils.GetResourceName(resourceType);

    public void ResetState()
    {
        AllBlocks.ForEach(static block => block.HideAndReset());
        _getThemObjects.ForEach(static made => made.Destroy());
        _getThemObjects.Clear();
    }

    public void SetPreviewPanel(ResourceType resourceType, bool showCapacity, ResourceInspectable resourceInspectable)
    {
        ResetState();
        _resourceImage.ShowWithImage(resourceInspectable.ResourceIcon, null);
        _resourceName.Show(GetResourceName(resourceType));
        ShowUses([.. resourceInspectable.UsagelLocList.Select(key => TellUse(key, resourceType)).Where(static use => use != "")]);
        ShowPlaces(resourceType, IsFullEnergy(resourceType) ? [] : [.. resourceInspectable.GetThemBundledRefs.Select(static place => place.LoadSync()).OfType<GameObject>()]);
        ShowDraw(resourceType);
        if (showCapacity)
        {
            ShowCapacity(resourceType);
        }
    }

    public void GoToDraw()
    {
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        ShopGachaView.GoToGachaView(_draw);
    }

    protected override void OnCreated() => ResetState();

    private static string TellUse(string key, ResourceType resourceType) => key switch
    {
        GoodsKey => TellGoods(resourceType),
        EnergyKey => Numbers.Fill(
            LocalizationManager.GetLocalizedValue(key), StringUtil.GetDurationString(ApplicationFacade.GetModel<PlayerModel>().GetEnergyData(resourceType).FillingRate)),
        _ => LocalizationManager.GetLocalizedValue(key),
    };

    /// <summary>With their prices, so that there is something to save for. Empty while all of it is sold out.</summary>
    private static string TellGoods(ResourceType resourceType)
    {
        var goods = ApplicationFacade.GetModel<ShopModel>().Sections.SelectMany(static section => section.Offers ?? [])
            .Where(offer => offer.Price?.Currency.ToResource() == resourceType && !ShopUtil.IsSoldOut(offer))
            .Select(static offer => Numbers.Fill(
                LocalizationManager.GetLocalizedValue("tooltip_goods_price"), LocalizationManager.GetLocalizedValue(offer.TitleId!), ShopUtil.GetCost(offer)))
            .ToList();
        return goods.Count == 0 ? "" : Numbers.Fill(LocalizationManager.GetLocalizedValue(GoodsKey), string.Join(", ", goods));
    }

    /// <summary>Nobody looks for more of it then.</summary>
    private static bool IsFullEnergy(ResourceType resourceType) =>
        EnergyWait.GetBattleCost(resourceType) > 0 && GetStore(resourceType) is var (amount, capacity) && amount >= capacity;

    private static (int Amount, int Capacity) GetStore(ResourceType resourceType)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        return resourceType switch
        {
            ResourceType.Coin or ResourceType.Fish or ResourceType.Egg => (player.GetResourceAmount(resourceType), player.GetStorage(resourceType)),
            ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy =>
                (player.GetResourceAmount(resourceType), player.GetEnergyCapacity(resourceType)),
            _ => (0, 0),
        };
    }

    /// <summary>A dash belongs to a list: before a single use it looks like a slip.</summary>
    private void ShowUses(List<string> uses) => _usedToText.Show(uses is [var only] ? only : string.Join('\n', uses.Select(static use => $"- {use}")));

    /// <summary>
    /// Those that are still closed would only disappoint, unless there is no other. Five stand as three and two, more as two above and the others below.
    /// </summary>
    private void ShowPlaces(ResourceType resourceType, List<GameObject> templates)
    {
        Array.ForEach(_getThem, part => part.Active = templates.Count > 0);
        _getThemObjects.AddRange(templates.Select(template => template.Instantiate(_getThemRow1, active: true)));
        var places = _getThemObjects.ConvertAll(static made => (Object: made, Chip: made.GetComponentInChildren<SourceChip>()!));
        var hasOpen = places.Exists(place => place.Chip.IsOpenFor(resourceType));
        var shown = places.FindAll(place => place.Object.Active = place.Chip.IsOpenFor(resourceType) || !hasOpen);
        var inFirstRow = shown.Count <= PlacesInOneRow ? shown.Count : shown.Count == PlacesInOneRow + 1 ? 3 : 2;
        _getThemRow2.GameObject.Active = inFirstRow < shown.Count;
        shown.ForEach(place => place.Chip.Show(resourceType));
        shown.Skip(inFirstRow).ToList().ForEach(place => place.Object.Transform.SetParent(_getThemRow2));
    }

    /// <summary>Where a token is spent, or when that opens. A draw has no place over a lost battle, to which the shop there leads back.</summary>
    private void ShowDraw(ResourceType resourceType)
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        _draw = shop.FindDrawFor(resourceType);
        var isOpen = _draw != null && shop.IsOpen(_draw);
        _toDraw.Active = isOpen && ScreenGate.IsAtLeisure && ApplicationFacade.GetModel<KelvarNavigationModel>().IsViewLoaded<MenuScenesView>()
            && ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(resourceType) > 0;
        if (_draw != null && !isOpen)
        {
            _capacityBlock.Show();
            _capacityText.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("global_unlock_at_level_var"), _draw.LevelLock));
        }
    }

    private void ShowCapacity(ResourceType resourceType)
    {
        if (resourceType.IsScale())
        {
            _capacityBlock.Show();
            _capacityText.Show(Numbers.Fill(
                LocalizationManager.GetLocalizedValue("tooltip_scales_owned"),
                FontUtil.PutBefore(FontUtil.GetFontIconStringFromScale(resourceType), LocalizationUtils.GetResourceName(resourceType)),
                ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(resourceType)));
            return;
        }

        var (amount, capacity) = GetStore(resourceType);
        var (key, awaited) = FindAwaited(resourceType, amount, capacity);
        var text = Numbers.Fill(LocalizationManager.GetLocalizedValue(key), amount, capacity, "{0}");
        _capacityBlock.Show();
        if (awaited > amount)
        {
            _capacityText.ShowCountdown(Math.Max(EnergyWait.GetSecondsUntil(resourceType, awaited), 1), text, () => ShowCapacity(resourceType));
        }
        else
        {
            _capacityText.Show(text);
        }
    }

    /// <summary>The energy for the next battle, or else the next point. What a new level gave can lie above the limit.</summary>
    private static (string Key, int Amount) FindAwaited(ResourceType resourceType, int amount, int capacity) => EnergyWait.GetBattleCost(resourceType) switch
    {
        var cost when amount < cost => ("tooltip_energy_battle_in", cost),
        > 0 when amount < capacity => ("tooltip_energy_next_in", amount + 1),
        > 0 when amount > capacity => ("tooltip_energy_above_limit", 0),
        _ => ("popup_tooltip_you_have_max_storage", 0),
    };
}
