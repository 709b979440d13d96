namespace Social;

/// <summary>Joins two social features once all modules are there.</summary>
public interface IConnector : IDisposable
{
    void Initialize(SocialManager socialManager);
}
