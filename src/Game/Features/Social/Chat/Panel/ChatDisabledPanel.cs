/*
 * Shows a panel with a refresh button and a spinner; Show hands its bindings to the callback and
 * keeps the returned parameters, to which OnRefresh forwards.
 */
using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Stands in place of the chat while it cannot be reached.</summary>
public sealed partial class ChatDisabledPanel : Component
{
    [Authored] private Button _refreshButton;
    [Authored] private GameObject _spinner;

    private ChatDisabledParameters? _parameters;

    public void Show(Func<ChatDisabledBindings, ChatDisabledParameters> callback)
    {
        GameObject.Active = true;
        _parameters = callback(new ChatDisabledBindings(Close, ShowSpinner));
    }

    /// <summary>
    /// Dropping the parameters makes a later OnRefresh do nothing.
    /// </summary>
    public void Close() => (GameObject.Active, _parameters) = (false, null);

    /// <summary>
    /// The button is locked while the spinner turns.
    /// </summary>
    public void ShowSpinner(bool visible) => (_spinner.Active, _refreshButton.Interactable) = (visible, !visible);

    public void OnRefresh() => _parameters?.OnRefresh();
}
