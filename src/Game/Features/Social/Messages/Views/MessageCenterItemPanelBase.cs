using Kelvar.Engine;

namespace Kelvar;

/// <summary>An entry of the message centre's lists, with the signs for what a tap on it does.</summary>
public abstract partial class MessageCenterItemPanelBase : MessageItemPanelBase
{
    [Authored] private GameObject _goTo;
    [Authored] private GameObject _goToUrl;
    [Authored] private GameObject _newTag;

    protected void ShowSigns(MessageStatus status, bool leadsOn, bool leadsToPage)
    {
        _newTag.Active = status == MessageStatus.Unread;
        _goTo.Active = leadsOn && !leadsToPage;
        _goToUrl.Active = leadsToPage;
    }
}
