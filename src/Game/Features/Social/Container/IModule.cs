namespace Social;

/// <summary>One social feature.</summary>
public interface IModule
{
    /// <summary>Registers buses and models first: managers and controllers look them up when they are made.</summary>
    void Create(SocialManager socialManager);
}
