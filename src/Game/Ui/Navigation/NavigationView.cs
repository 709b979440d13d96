using System.Collections;
using Kelvar;
using Kelvar.Engine;

namespace Zodireru.Navigation;

/// <summary>
/// A screen, bar, popup or banner. The manager makes it from the template named like its class and runs its routines, one step a frame.
/// </summary>
public abstract class NavigationView : Component
{
    protected INavigationManager? _manager;

    /// <summary>Whether it is kept for the next time when it leaves, instead of being destroyed.</summary>
    public virtual bool CacheView => true;

    /// <summary>Whether it hides everything under it.</summary>
    public virtual bool FullyOccludes => true;

    /// <summary>Whether the view under it is told of its coming and going. Most screens start afresh when they get the focus back.</summary>
    public virtual bool TakesFocus => true;

    /// <summary>Whether it brings a picture of its own, which glides to its place. What is only laid over the last screen must leave that alone.</summary>
    public virtual bool ChangesPicture => true;

    /// <summary>Whether a link, a notice or a late answer may bring another screen over it, and not only the player.</summary>
    public virtual bool AdmitsUnasked => true;

    /// <summary>Whether it may be covered by what has become of something that the player did.</summary>
    public virtual bool AdmitsOutcomes => AdmitsUnasked;

    public void SetManager(INavigationManager manager) => _manager = manager;

    /// <summary>Once, after it was made and before it is shown.</summary>
    public virtual IEnumerator OnResolveView() => End();

    /// <summary>Each time it comes on the stack.</summary>
    public virtual IEnumerator OnEnterView() => End();

    /// <summary>When another view comes above it.</summary>
    public virtual IEnumerator OnLoseFocus() => End();

    /// <summary>When it is the top one again.</summary>
    public virtual IEnumerator OnGainFocus() => End();

    public virtual void OnOcclusionStateChanged(bool occluded) => GameObject.Active = !occluded;

    /// <summary>When it is taken off the stack.</summary>
    public virtual IEnumerator OnLeaveView() => End();

    /// <summary>
    /// Whoever is about to take the player elsewhere asks this first. A view in which he would lose something puts that to him, and ends
    /// it once he agrees.
    /// </summary>
    public virtual Question AskToLeave() => Question.Agreed();

    /// <summary>The game ends with this view open. What the player has changed here is kept, since he hasn't said that he drops it.</summary>
    public virtual void OnGameCloses()
    {
    }

    public virtual void OnBackOut() => _manager?.RemoveTopView();

    /// <summary>Somebody wanted to go here, and it was on top already.</summary>
    public virtual void OnTopView()
    {
    }

    /// <summary>A routine with nothing to do.</summary>
    protected static IEnumerator End()
    {
        yield break;
    }
}
