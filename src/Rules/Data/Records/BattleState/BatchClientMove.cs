namespace Kelvar.Data;

/// <summary>Moves that are sent together.</summary>
[Record]
public partial class BatchClientMove
{
    [Field(1)] public partial List<ClientMove>? Moves { get; set; }
}
