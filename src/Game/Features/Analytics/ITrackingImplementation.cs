namespace Social;

/// <summary>The social layer's way into whatever analytics the game has.</summary>
public interface ITrackingImplementation
{
    void SetUserProperty(string userProperty, string value);
}
