namespace Kelvar.Engine;

/// <summary>A mistake in a content file, told in one line.</summary>
public sealed record ContentProblem(string File, int Line, string What)
{
    public override string ToString() => $"{File}:{Line}: {What}";
}
