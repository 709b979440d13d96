using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The popup of the members, under their crest. It holds all its blocks, and each handler shows those that it needs.</summary>
public sealed partial class VipGenericPopupView : GenericPopupViewBase
{
    [Authored] private GameObject _crestRune;
    [Authored] private Label _crestLevel;
    [Authored] private Label _title;

    /// <summary>All that is hidden again when the popup has gone.</summary>
    [Authored] private GameObject[] _blocks = [];

    [Authored] public TextComponentBlock Message { get; set; }

    [Authored] public VipSubscriptionOffersComponentBlock Offers { get; set; }

    [Authored] public GameObject UnlockBuilding { get; set; }

    [Authored] public GameObject Celebration { get; set; }

    [Authored] public VipExtraRosterSpaceComponentBlock ExtraRosterSpace { get; set; }

    [Authored] public BuildingUpgradeSummaryComponentBlock VipBuildingUpgrade { get; set; }

    [Authored] public TimerComponent WarningBanner { get; set; }

    [Authored] public GameObject Legals { get; set; }

    [Authored] public GameObject CloseButton { get; set; }

    [Authored] public Button ConfirmButton { get; set; }

    /// <param name="level">Stands on the crest, in the place of its rune.</param>
    public void ShowTitle(string title, int? level = null) => (_title.Text, _crestLevel.Text, _crestRune.Active) = (title, $"{level}", level == null);

    public void ShowConfirmButton(string text, Action pressed)
    {
        ConfirmButton.Transform.Parent!.GameObject.Active = true;
        ConfirmButton.GetComponentInChildren<Label>()!.Text = text;
        ConfirmButton.Click.RemoveAllListeners();
        ConfirmButton.Click.AddListener(pressed);
    }

    protected override void DoSetup(IPopupHandler handler)
    {
        base.DoSetup(handler);
        Array.ForEach(_blocks, static block => block.Active = false);
    }

    protected override void Clear()
    {
        Offers.ResetState();
        ExtraRosterSpace.ResetState();
        VipBuildingUpgrade.ResetState();
    }
}
