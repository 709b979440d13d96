using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks in which ways the account can be entered.</summary>
public sealed class AccountCredentialsRequest(AccountCredentialsBody? body = null)
    : Request<AccountCredentialsBody, AccountCredentialsResponse>(Routes.OutsideServices, HttpMethod.Get, "accountCredential", body);

/// <summary>Asks what is known about some accounts.</summary>
public sealed class AccountCredentialInfosRequest(AccountCredentialInfosBody? body = null)
    : Request<AccountCredentialInfosBody, AccountCredentialInfosResponse>(
        Routes.OutsideServices, HttpMethod.Get, "accountCredentialInfos", body);

/// <summary>Asks about which topics the player gets push messages.</summary>
public sealed class NotificationConfiguration(NotificationConfigurationBody? body = null)
    : Request<NotificationConfigurationBody, NotificationConfigurationResponse>(
        Routes.OutsideServices, HttpMethod.Get, "notificationConfiguration", body);
