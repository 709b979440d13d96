namespace Kelvar.Engine;

/// <summary>What tags have said about a stretch of text.</summary>
/// <param name="Color">None takes the label's colour.</param>
/// <param name="Size">Height of the letters as a share of the text's own size.</param>
/// <param name="Rise">How far the letters stand above the line, as a share of the text's own size.</param>
internal readonly record struct TextFormat(Color? Color, float Size, float Rise);

internal enum PieceKind
{
    Text,
    Sprite,
    Space,
    LineBreak,
}

/// <summary>A stretch of text in one format, or one of the things that stand between letters.</summary>
/// <param name="Value">Number of the sprite, or width of the space as a share of the text's own size.</param>
internal readonly record struct TextPiece(PieceKind Kind, TextFormat Format, string Text = "", float Value = 0);
