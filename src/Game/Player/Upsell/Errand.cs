using System.Collections;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The player leaves what he was about to do for something that he needs first, such as runes.</summary>
public static class Errand
{
    private static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    /// <summary>
    /// Called as he leaves. The answer is whether he comes back to this screen and to the popups that he has open there, or has gone
    /// elsewhere.
    /// </summary>
    public static Question Begin()
    {
        var isBack = new Question();
        RuntimeHook.StartRoutine(Watch(Screen.CurrentView!, [.. Screen.PopupStack.Select(static popup => popup.CurrentHandler)], isBack));
        return isBack;
    }

    private static IEnumerator Watch(NavigationView start, List<IPopupHandler?> popups, Question isBack)
    {
        do
        {
            yield return null;
        }
        while (Screen.NavigationQueue.Count > 0 || (Screen.ViewStack.Contains(start) && !IsBack(start, popups)));

        if (Screen.CurrentView == start)
        {
            isBack.Agree();
        }
        else
        {
            isBack.End(Hindrance.Lost);
        }
    }

    /// <summary>What he has bought is shown to him before he goes on. The store says that it is paid a moment before it comes.</summary>
    private static bool IsBack(NavigationView start, List<IPopupHandler?> popups) =>
        ScreenGate.IsOnTop(start, popups) && !ApplicationFacade.GetModel<IapModel>().IsAwaited && !ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay;
}
