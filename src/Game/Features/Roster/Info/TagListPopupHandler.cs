using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lists the dragons that have a role or a tag.</summary>
public sealed class TagListPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public IBattleTag? FeaturedTag { get; set; }

    public BattleRange? FeaturedRange { get; set; }

    /// <summary>Asked about an enemy in a battle: the player wants to know what it does to him, and what helps.</summary>
    public bool IsAboutEnemy { get; set; }

    public override bool CanBackOut => true;

    /// <summary>A list that is open already takes the new tag. A tag without released dragons opens nothing.</summary>
    public static void Open(IBattleTag? tag, BattleRange? range, bool isAboutEnemy = false)
    {
        if (GetTagItems(tag, range).Count == 0)
        {
            return;
        }

        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        var open = ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentPopup?.CurrentHandler as TagListPopupHandler;
        var popup = open;
        if (popup == null)
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<TagListPopupHandler>(out popup);
        }

        popup.FeaturedTag = tag;
        popup.FeaturedRange = range;
        popup.IsAboutEnemy = isAboutEnemy;
        open?.OnShow();
    }

    /// <summary>Great dragons can't be had, and their cards would hide all others.</summary>
    public static List<TagItem> GetTagItems(IBattleTag? tag, BattleRange? range) =>
    [
        .. BattleRoleUtil.GetDragonsWithTagRange(tag, range)
            .Where(static kind => kind.InRelease && !kind.Species.IsAlphaSpecies())
            .Select(static kind => new TagItem(kind, DragonUtils.GetCardState(kind) == CardState.Owned)),
    ];

    public override void OnShow()
    {
        PopupView.TagTitle.ResetState();
        PopupView.TagTitle.Show(FeaturedTag, FeaturedRange, IsAboutEnemy);
        PopupView.TagList.ResetState();
        PopupView.TagList.Show(GetTagItems(FeaturedTag, FeaturedRange));
        PopupView.Close.Show();
        base.OnShow();
    }
}
