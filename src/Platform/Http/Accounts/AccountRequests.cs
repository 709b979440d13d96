using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks in which ways the account can be entered.</summary>
public sealed class AccountCredentialsRequest(AccountCredentialsBody body)
    : Request<AccountCredentialsBody, AccountCredentialsResponse>(HttpMethod.Get, "accountCredential", body);

/// <summary>Asks what is known about some accounts.</summary>
public sealed class AccountCredentialInfosRequest(AccountCredentialInfosBody body)
    : Request<AccountCredentialInfosBody, AccountCredentialInfosResponse>(HttpMethod.Get, "accountCredentialInfos", body);

/// <summary>Asks about which topics the player gets push messages.</summary>
public sealed class NotificationConfiguration(NotificationConfigurationBody body)
    : Request<NotificationConfigurationBody, NotificationConfigurationResponse>(HttpMethod.Get, "notificationConfiguration", body);
