namespace Kelvar.Data;

/// <summary>An extra goal for the team in a quest's battle.</summary>
[Record]
public partial class ChallengeData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial ChallengeType ChallengeType { get; set; }
    [Field(4)] public partial ChallengeArgumentType ChallengeArgumentType { get; set; }

    /// <summary>How many dragons must qualify; 0 asks that none does.</summary>
    [Field(5)] public partial int Amount { get; set; }
    [Field(6), Refers(To.WhatItsTypeAsks)] public partial string? ArgumentParameter { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? Difficulty { get; set; }
    [Field(8)] public partial int Completion { get; set; }
}
