namespace OmbrelNet.Framework;

/// <summary>The kind of machine on which the client runs.</summary>
public interface IPlatformInformation
{
    Platform Platform { get; }

    OperatingSystem OperatingSystem { get; }

    AndroidEnvironment AndroidEnvironment { get; }

    Language Language { get; }
}

public enum Platform
{
    Standalone = 0,
    Player = 1,
    Editor = 2,
}

public enum OperatingSystem
{
    iOS = 0,
    Android = 1,
    Windows = 2,
    macOS = 3,
    Linux = 4,
}

/// <summary>The store from which an Android build comes.</summary>
public enum AndroidEnvironment
{
    None = 0,
    Google = 1,
    Amazon = 2,
}
