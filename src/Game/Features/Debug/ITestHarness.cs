namespace Kelvar;

/// <summary>Shows one thing of the game with made-up data, as often as a developer wants to see it.</summary>
public interface ITestHarness
{
    void Rerun();
}
