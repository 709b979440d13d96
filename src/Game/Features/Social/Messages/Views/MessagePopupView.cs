/*
 * Fills a popup panel with one piece of news or one mail, and switches the top bar off while the
 * popup is up. Init prefers news if both models are given and leaves the panel untouched if
 * neither is. Only mail also gets OnBackOut.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The popup of one mail or piece of news. The top bar makes room for it.</summary>
public sealed partial class MessagePopupView : GenericPopupViewBase
{
    [Authored] private MessagePopupPanel _messageItemView;

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public void Init(MessagePopupItemParameters parameters)
    {
        if (parameters.NewsItemModel is { } news)
        {
            _messageItemView.InitializeView(news, parameters.MessageItemPanelImplementation, parameters.OnNewsItemPressed);
        }
        else if (parameters.MailboxItemModel is { } mail)
        {
            _messageItemView.InitializeView(mail, parameters.MessageItemPanelImplementation, parameters.OnMailboxItemPressed, OnBackOut);
        }
    }

    protected override IEnumerator DoEnterView()
    {
        // Neither override is an iterator, so the layout changes at the call itself, before the
        // base routine takes its first step.
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        return base.DoEnterView();
    }

    protected override IEnumerator DoLeaveView()
    {
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        return base.DoLeaveView();
    }
}
