/*
 * Fills the generic popup with the texts of the two draft box dialogues, the question before a
 * refill and the explanation. Both write the view first and call the base OnShow last.
 */
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks before a draft box is refilled.</summary>
public sealed class DraftBoxRefreshConfirmationPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_draft_box_refresh");
        PopupView.Message.ShowWithLocalization("popup_draft_box_sure");
        // DraftBoxView hangs the refill on this popup's question, so this handler does not ask for
        // one itself.
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, "global_ok", null, null));
        PopupView.Close.Show();
        base.OnShow();
    }
}

/// <summary>Explains the draft boxes.</summary>
public sealed class DraftBoxInfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_draft_box_title");
        PopupView.Message.ShowWithLocalization("popup_draft_box_description");
        PopupView.Close.Show();
        base.OnShow();
    }
}
