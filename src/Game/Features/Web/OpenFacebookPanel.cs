using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets a button open the address that a text holds, so that each language can have a page of its own.</summary>
public sealed partial class OpenFacebookPanel : Component
{
    [Authored] private bool _openInWebView;
    [Authored] private string _urlLocId;

    public void OpenUrl()
    {
        var url = LocalizationManager.GetLocalizedValue(_urlLocId);
        if (_openInWebView)
        {
            ApplicationFacade.GetResource<WebViewPopupPool>().Get().Show(url);
        }
        else
        {
            UrlUtils.OpenURL(url);
        }
    }
}
