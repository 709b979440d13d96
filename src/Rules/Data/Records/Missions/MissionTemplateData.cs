namespace Kelvar.Data;

/// <summary>The texts of one type of mission and the variables it needs.</summary>
[Record]
public partial class MissionTemplateData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial MissionType Type { get; set; }
    [Field(3), Refers(To.Text)] public partial string? TitleLocalizationKey { get; set; }
    [Field(4), Refers(To.Text)] public partial string? DescLocalizationKey { get; set; }
    [Field(5)] public partial List<MissionVariableType>? VariableTypes { get; set; }

    /// <summary>One variation is drawn for all variables of a mission.</summary>
    [Field(6)] public partial int VariationCount { get; set; }

    public void SetupFields() => VariableTypes = [];
}
