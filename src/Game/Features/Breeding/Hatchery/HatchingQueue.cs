using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How many eggs a nest holds, between the buttons that take one out and put one in.</summary>
public sealed partial class HatchingQueue : Component
{
    private static readonly WaitForSeconds BetweenEggs = new(0.3f);

    [Authored] private Button _removeButton;
    [Authored] private Button _addButton;
    [Authored] private Label _count;
    [Authored] private GameObject _addBadge;
    [Authored] private Label _addCapacity;

    private int _payable;

    public void SetQueue(int count) => (GameObject.Active, _count.Text) = (true, FontUtil.GetFontIconString(FontIcon.Egg) + Numbers.Times(count));

    public void EnableRemove(bool enable) => _removeButton.Interactable = enable;

    /// <param name="count">How many more the player could pay for.</param>
    /// <param name="hasEgg">What else an egg takes can be had on the way.</param>
    public void EnableAdd(int count, bool hasEgg)
    {
        (_payable, _addCapacity.Text) = (count, Numbers.Write(count));
        (_addButton.Interactable, _addBadge.Active) = (hasEgg, count > 0);
    }

    public void ClearView() => GameObject.Active = false;

    protected override void OnCreated() => _addButton.HoldEnter.AddListener(() => StartRoutine(AddWhileHeld()));

    /// <summary>Whoever has many eggs needn't tap for each. What comes over the nests, such as an error, ends it: the finger may still be down.</summary>
    private IEnumerator AddWhileHeld()
    {
        var isSending = ApplicationFacade.GetEventBus<HatcheryEventBus>().Sending;
        var screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
        while (_addButton.IsHeld && _payable > 0 && (isSending.IsHeld || ScreenGate.IsOnTop(screen.CurrentView)))
        {
            if (!isSending.IsHeld)
            {
                _addButton.Click.Invoke();
            }

            yield return BetweenEggs;
        }
    }
}
