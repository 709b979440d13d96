namespace Kelvar.Data;

/// <summary>Something that a list on the screen can show.</summary>
public interface IGuiListable
{
    string DisplayName { get; }

    string? ReadableName { get; }

    string? UniqueId { get; }

    bool IsHidden { get; }
}
