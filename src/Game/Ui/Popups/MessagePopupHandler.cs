/*
 * Passes the parameters of one message to its view; showing it before they are set throws, so no
 * empty popup is filled.
 */
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows one mail or piece of news.</summary>
public sealed class MessagePopupHandler : PopupHandlerBase<MessagePopupView>
{
    public MessagePopupItemParameters? OnCreatedParameters { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow() =>
        PopupView.Init(OnCreatedParameters ?? throw new InvalidOperationException($"The popup of a message needs its {nameof(OnCreatedParameters)}."));
}
