using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The title of a building's screen, with the building's level.</summary>
public sealed partial class HeaderPanel : Component
{
    [Authored] private Label _viewHeader;
    [Authored] private Label _islandLevel;

    /// <summary>The title before the last change.</summary>
    private string _initViewHeader = "";

    public string ViewHeader
    {
        get => _viewHeader.Text;
        set => (_initViewHeader, _viewHeader.Text) = (_viewHeader.Text, value);
    }

    public int IslandLevel
    {
        get;
        set
        {
            field = value;
            _islandLevel.Text = Numbers.Write(value);
        }
    }

    /// <summary>Shows the title of before again.</summary>
    public void ReinitializeFields() => _viewHeader.Text = _initViewHeader;

    public void SetUpgradeData(BuildingType buildingType, string title)
    {
        ViewHeader = title;
        IslandLevel = ApplicationFacade.GetModel<PlayerModel>().BuildingsState.BuildingsLevels.GetValueOrDefault(buildingType);
    }
}
