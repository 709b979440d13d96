using System.Collections;
using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The base of popups that ask something. Its button is a yes, and every other way out of it that the player takes a no.</summary>
public abstract class QuestionPopupHandler<TPopupView> : PopupHandlerBase<TPopupView> where TPopupView : PopupViewBase
{
    private static readonly WaitForSeconds Second = new(1);

    private bool _hasGivenWay;

    /// <summary>What the popup answers.</summary>
    public Question Question { get; set; } = new();

    public override bool CanBackOut => true;

    public override bool ClosesByTapBeside => false;

    /// <summary>What it means to close the popup without its button. None where that is no different from the button, such as after news.</summary>
    protected virtual Hindrance? Silence => Hindrance.Declined;

    /// <summary>Its question may be open even then, when more has to happen first.</summary>
    protected bool IsAnswered { get; private set; }

    /// <summary>Whoever has asked may take the question back.</summary>
    public override void OnShow()
    {
        base.OnShow();
        Question.AddSettled(() =>
        {
            if (!IsDismissed)
            {
                Close();
            }
        });
    }

    public override void OnClose()
    {
        if (IsAnswered)
        {
            return;
        }

        if ((_hasGivenWay ? Hindrance.Lost : Silence) is { } why)
        {
            Question.End(why);
        }
        else
        {
            Question.Agree();
        }
    }

    public override void GiveWay()
    {
        _hasGivenWay = true;
        base.GiveWay();
    }

    public virtual void OnConfirm() => Answer(Question.Agree);

    /// <summary>Closes the popup and gives the answer. A second press, or one that comes when the popup is already leaving, counts for nothing.</summary>
    protected void Answer(Action answer)
    {
        if (!IsDismissed)
        {
            IsAnswered = true;
            Close();
            answer();
        }
    }

    /// <summary>Takes an offer back that ends while the player is thinking about it.</summary>
    protected void TakeBackWhen(Func<bool> isOver, Action answer)
    {
        PopupView.StartRoutine(Watch());

        IEnumerator Watch()
        {
            while (!isOver())
            {
                yield return Second;
                if (IsDismissed)
                {
                    yield break;
                }
            }

            Answer(answer);
        }
    }
}
