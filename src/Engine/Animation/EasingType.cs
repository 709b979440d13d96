namespace Kelvar.Engine;

/// <summary>The curves that settings choose by number, so the numbers stay.</summary>
public enum EasingType
{
    Linear = 0,
    ElasticEaseIn = 1,
    ElasticEaseOut = 2,
    ElasticEaseInOut = 3,
    BounceEaseIn = 4,
    BounceEaseOut = 5,
    BounceEaseInOut = 6,
    QuadEaseIn = 7,
    QuadEaseOut = 8,
    QuadEaseInOut = 9,
    BackEaseIn = 10,
    BackEaseOut = 11,
    BackEaseInOut = 12,
    ExpoEaseIn = 13,
    ExpoEaseOut = 14,
    ExpoEaseInOut = 15,
    CircEaseIn = 16,
    CircEaseOut = 17,
    CircEaseInOut = 18,
    QuartEaseIn = 19,
    QuartEaseOut = 20,
    QuartEaseInOut = 21,
    QuintEaseIn = 22,
    QuintEaseOut = 23,
    QuintEaseInOut = 24,
    SineEaseIn = 25,
    SineEaseOut = 26,
    SineEaseInOut = 27,
}

/// <summary>Turns even progress from 0 to 1 into an eased one, which may swing beyond both ends.</summary>
public delegate float EasingFunction(float progress);
