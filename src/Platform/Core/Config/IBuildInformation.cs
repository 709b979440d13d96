namespace OmbrelNet.Framework;

/// <summary>Which game this is, for which environment, and in which version.</summary>
public interface IBuildInformation
{
    string Environment { get; }

    string GamePrefix { get; }

    string GameVersion { get; }

    /// <summary>That of the game where the build gives none.</summary>
    string BuildVersion { get; }

    string GameKey { get; }

    /// <summary>Tells apart the game's variants for the stores.</summary>
    string SubGameKey { get; }

    string? DevelopmentVersion { get; }

    string FrameworkVersion { get; }

    string CompositeVersion { get; }

    bool IsDevelopment { get; }
}

public interface IReflectionBuildInformation
{
    string FrameworkVersion { get; }
}

/// <summary>A service class that was found by its mark, with its rank among those of its kind.</summary>
public readonly record struct ServiceInformation(Type ServiceType, int Priority);
