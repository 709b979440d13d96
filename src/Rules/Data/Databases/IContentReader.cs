namespace Kelvar.Data;

/// <summary>A record whose own operations look up other content.</summary>
internal interface IContentReader
{
    GameContent? Content { set; }
}
