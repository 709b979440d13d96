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

    /// <summary>Whether popups, rewards or another screen are still to come.</summary>
    private static bool IsMoving => Screen.NavigationQueue.Count > 0 || Screen.CurrentPopup != null || ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay;

    /// <summary>Called as he leaves. The answer is whether he comes back to this screen, or has gone elsewhere from there.</summary>
    public static Question Begin()
    {
        var isBack = new Question();
        RuntimeHook.StartRoutine(Watch(Screen.CurrentView, isBack));
        return isBack;
    }

    private static IEnumerator Watch(NavigationView? start, Question isBack)
    {
        do
        {
            yield return null;
        }
        while (IsMoving || (Screen.CurrentView != start && start != null && Screen.ViewStack.Contains(start)));

        if (Screen.CurrentView == start)
        {
            isBack.Agree();
        }
        else
        {
            isBack.End(Hindrance.Lost);
        }
    }
}
