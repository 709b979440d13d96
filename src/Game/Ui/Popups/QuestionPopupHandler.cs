using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The base of popups that ask something. Its button is a yes, and every other way out of it a no.</summary>
public abstract class QuestionPopupHandler<TPopupView> : PopupHandlerBase<TPopupView> where TPopupView : PopupViewBase
{
    private bool _isAnswered;

    /// <summary>What the popup answers.</summary>
    public Question Question { get; set; } = new();

    public override bool CanBackOut => true;

    /// <summary>What it means to leave the popup without an answer.</summary>
    protected virtual Hindrance Silence => Hindrance.Declined;

    public override void OnClose()
    {
        if (!_isAnswered)
        {
            Question.End(Silence);
        }
    }

    public virtual void OnConfirm() => Answer(Question.Agree);

    /// <summary>Closes the popup and gives the answer. A second press, or one that comes when the popup is already leaving, counts for nothing.</summary>
    protected void Answer(Action answer)
    {
        if (!IsDismissed)
        {
            _isAnswered = true;
            Close();
            answer();
        }
    }
}
