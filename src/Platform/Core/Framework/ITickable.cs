namespace OmbrelNet.Framework;

/// <summary>A service that wants its share of every frame, on the main thread.</summary>
public interface ITickable
{
    void Tick(TimeSpan elapsed);
}
