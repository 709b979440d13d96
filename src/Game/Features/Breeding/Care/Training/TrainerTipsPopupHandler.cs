using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells of up to three roles or tags that matter in a battle, and lists the dragons that have the one in sight.</summary>
public sealed class TrainerTipsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public const int TipMaximum = 3;

    public BattleMoment Moment { get; set; }

    public override bool CanBackOut => true;

    /// <summary>A role has a tip for each of the ranges among the tags, and one for its other dragons.</summary>
    public static List<TrainerTipContent> RetrieveTips(List<IBattleTag> tags) => [.. tags.SelectMany(tag => tag is BattleSpecialty role
        ? BattleRoleUtil.GetDragonsWithTagRange(role, null)
            .Select(kind => kind.GetSpecialty() == role ? kind.GetRange() : kind.GetSubRange())
            .Select(range => tags.Contains(range!) ? range : null)
            .Distinct()
            .OrderBy(static range => range == null)
            .Select(range => new TrainerTipContent(role, range))
        : [new TrainerTipContent(tag, null)]).Take(TipMaximum)];

    public override void OnShow()
    {
        var tips = RetrieveTips(BattleRoleDatabase.Get().GetTriggeredTags(new(Moment)));
        PopupView.ScrollingList.Show(tips, OnTipChanged);
        OnTipChanged(tips.FirstOrDefault());
        PopupView.Close.Show();
        base.OnShow();
    }

    private void OnTipChanged(IScrollableItem? item)
    {
        if (item is TrainerTipContent tip)
        {
            PopupView.TagTitle.ResetState();
            PopupView.TagTitle.Show(tip.RelevantTag, tip.SecondaryTag);
            PopupView.TagList.ResetState();
            PopupView.TagList.Show(TagListPopupHandler.GetTagItems(tip.RelevantTag, tip.SecondaryTag));
        }
    }
}
