using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The tooltip of a resource: what it is for, where to get it, and how much of it the player can store.</summary>
public sealed partial class ResourcePreviewPanel : Component
{
    /// <summary>With more places than this a second row begins.</summary>
    private const int PlacesInOneRow = 4;

    [Authored] private ImageComponentBlock _resourceImage;
    [Authored] private TextComponentBlock _resourceName;
    [Authored] private TextComponentBlock _usedToText;
    [Authored] private TextComponentBlock _capacityText;
    [Authored] private ObjectComponentBlock _capacityBlock;
    [Authored] private RectTransform _getThemRow1;
    [Authored] private RectTransform _getThemRow2;

    private readonly List<GameObject> _getThemObjects = [];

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
        ShowUses(resourceInspectable.UsagelLocList.ConvertAll(LocalizationManager.GetLocalizedValue));
        ShowPlaces([.. resourceInspectable.GetThemBundledRefs.Select(static place => place.LoadSync()).OfType<GameObject>()]);
        if (showCapacity)
        {
            ShowCapacity(resourceType);
        }
    }

    protected override void OnCreated() => ResetState();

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

    /// <summary>Five stand as three and two, more as two above and the others below.</summary>
    private void ShowPlaces(List<GameObject> places)
    {
        var inFirstRow = places.Count <= PlacesInOneRow ? places.Count : places.Count == PlacesInOneRow + 1 ? 3 : 2;
        _getThemRow2.GameObject.Active = inFirstRow < places.Count;
        for (var i = 0; i < places.Count; i++)
        {
            _getThemObjects.Add(places[i].Instantiate(i < inFirstRow ? _getThemRow1 : _getThemRow2, active: true));
        }
    }

    private void ShowCapacity(ResourceType resourceType)
    {
        var (amount, capacity) = GetStore(resourceType);
        var (key, awaited) = FindAwaited(resourceType, amount, capacity);
        var wait = awaited > amount ? TimeModel.GetFormattedTime(Math.Max(EnergyWait.GetSecondsUntil(resourceType, awaited), 1)) : "";
        _capacityBlock.Show();
        _capacityText.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue(key), amount, capacity, wait));
    }

    /// <summary>The energy for the next battle, or else as much as comes by waiting.</summary>
    private static (string Key, int Amount) FindAwaited(ResourceType resourceType, int amount, int capacity) => EnergyWait.GetBattleCost(resourceType) switch
    {
        var cost when amount < cost => ("tooltip_energy_battle_in", cost),
        > 0 when amount < capacity => ("tooltip_energy_full_in", capacity),
        _ => ("popup_tooltip_you_have_max_storage", 0),
    };
}
