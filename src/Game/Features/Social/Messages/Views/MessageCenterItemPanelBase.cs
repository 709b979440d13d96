using Kelvar.Engine;

namespace Kelvar;

/// <summary>An entry of the message centre's lists, with the signs for what a tap on it does.</summary>
public abstract partial class MessageCenterItemPanelBase : MessageItemPanelBase
{
    /// <summary>For somebody who has clicked twice, and doesn't mean what has slid under his finger.</summary>
    private const double SecondsToLook = 0.5;

    [Authored] private GameObject _goTo;
    [Authored] private GameObject _goToUrl;
    [Authored] private GameObject _newTag;

    private string? _shownId;

    /// <summary>Has to be told before each showing, as the entries move up when one goes.</summary>
    protected void NoteEntry(string id)
    {
        if (_shownId != null && _shownId != id)
        {
            Widget.RenewAll(GameObject, SecondsToLook);
        }

        _shownId = id;
    }

    protected void ShowSigns(MessageStatus status, bool leadsOn, bool leadsToPage)
    {
        _newTag.Active = status == MessageStatus.Unread;
        _goTo.Active = leadsOn && !leadsToPage;
        _goToUrl.Active = leadsToPage;
    }
}
