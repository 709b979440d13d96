namespace OmbrelNet.Authentication;

/// <summary>A request that proves who the player is with the word of an outside provider.</summary>
public interface IProviderRequest
{
    string? ProviderId { get; set; }

    string? AccessToken { get; set; }
}
