namespace Kelvar;

/// <summary>An outside service with offers whose rewards reach the player through the game's server. Its events come on the main thread.</summary>
public interface IOfferWall
{
    event Action? Connected;

    event Action<IPlacement>? ContentReady;

    /// <summary>The player has closed the wall.</summary>
    event Action<IPlacement>? ContentDismissed;

    /// <summary>One wall of offers.</summary>
    interface IPlacement
    {
        bool IsContentReady { get; }

        void RequestContent();

        void ShowContent();
    }

    bool IsConnected { get; }

    void Connect(string? key);

    void SetUserId(string userId);

    IPlacement CreatePlacement(string name);
}
