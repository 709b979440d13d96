namespace OmbrelNet.Framework;

/// <summary>The setting that holds what clients and servers share for their signatures. No package may contain it.</summary>
public static class IntegrityText
{
    public const string Key = "GameServerIntegrityText";

    public static string GetIntegrityText(this IConfigurationLoader loader) => loader.GetRequiredConfiguration().ToText(Key) ?? "";
}
