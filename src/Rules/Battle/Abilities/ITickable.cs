namespace Kelvar.Battle;

/// <summary>Something that runs down turn by turn.</summary>
public interface ITickable
{
    /// <summary>In turns.</summary>
    int Duration { get; }

    BattleAction? Tick(out bool unregister);
}
