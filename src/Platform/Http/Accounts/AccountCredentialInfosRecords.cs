using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

public sealed class AccountCredentialInfosBody
{
    public List<long> AccountIds { get; set; } = [];

    public List<string> InfoKeys { get; set; } = [];
}

public sealed class AccountCredentialInfosResponse
{
    [JsonPropertyName("collectionData")]
    public List<AccountCredentialInfosEntry> CredentialInfo { get; set; } = [];
}

/// <summary>What is known about one account, by key.</summary>
public sealed class AccountCredentialInfosEntry
{
    [JsonPropertyName("collectionWebResourceId")]
    public long AccountId { get; set; }

    public Dictionary<string, string> CredentialInfoKeyToValue { get; set; } = [];
}
