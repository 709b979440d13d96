using Ombrel.Inklet;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>The elements of which the chains of the web services are made.</summary>
public static class HttpConnectionFactoryWebServicesExtensions
{
    extension(IHttpConnectionFactory factory)
    {
        public ValidationHandler MakeWebServiceValidationHandler() => factory.MakeDecorator<ValidationHandler>();

        public PayloadCacheHandler MakePayloadCacheHandler(ILogger? logger) => factory.MakeDecorator<PayloadCacheHandler, ILogger?>(logger);

        public CheckConnectivityPirro1 MakeCheckConnectivityPirro1() => factory.MakeDecorator<CheckConnectivityPirro1>();

        public SendingQueue MakeSendingQueue(IRoute route, ILogger? logger) =>
            factory.MakeDecorator<SendingQueue, (IRoute, ILogger?)>((route, logger));

        public CookieHandler MakeCookieHandler() => factory.MakeDecorator<CookieHandler>();

        public OutsideServicesProtocolHandler MakeOutsideServicesProtocolHandler(IUrlProvider urlProvider, ILogger? logger) =>
            factory.MakeConnection<OutsideServicesProtocolHandler, (IUrlProvider, ILogger?)>((urlProvider, logger));

        public StatusProtocolHandler MakeStatusProtocolHandler(IUrlProvider urlProvider, ILogger? logger) =>
            factory.MakeConnection<StatusProtocolHandler, (IUrlProvider, ILogger?)>((urlProvider, logger));
    }
}
