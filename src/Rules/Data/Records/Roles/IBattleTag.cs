namespace Kelvar.Data;

/// <summary>A part of a dragon's role in battle, with its explanation and the triggers of its tips.</summary>
public interface IBattleTag
{
    string? Guid { get; set; }

    string? InfoLocKey { get; set; }

    List<string>? TipTriggers { get; set; }
}
