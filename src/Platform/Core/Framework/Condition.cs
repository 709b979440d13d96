namespace OmbrelNet.Framework;

/// <summary>
/// Where the framework runs, for services that exist in several forms. This program is the shipped game on its
/// engine: neither an editor nor a bare process.
/// </summary>
public static class Condition
{
    public static class Engine
    {
        public static bool Filter() => true;
    }

    public static class EnginePlayer
    {
        public static bool Filter() => true;
    }

    public static class NotEngineEditor
    {
        public static bool Filter() => true;
    }

    public static class NotEnginePlayer
    {
        public static bool Filter() => false;
    }

    public static class Standalone
    {
        public static bool Filter() => false;
    }

    public static class EngineEditor
    {
        public static bool Filter() => false;
    }
}
