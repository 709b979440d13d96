namespace Kelvar;

/// <summary>The screens of features for which the navigation has rules of their own. It knows them by the names of their classes.</summary>
internal static class ScreenNames
{
    public const string Quests = "TieredQuestView";

    /// <summary>Whether the class is that screen or derives from it.</summary>
    public static bool Names(string screen, Type? viewClass) =>
        viewClass != null && (viewClass.Name == screen || Names(screen, viewClass.BaseType));
}
