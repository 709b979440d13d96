namespace Kelvar.Data.OnlineOptions;

/// <summary>When the frame rate counts as good enough.</summary>
[Record]
public partial class PerformanceConfig
{
    [Field(1)] public partial int SpikeFrameThreshold { get; set; }
    [Field(2)] public partial double MaxSpikeFrameRatio { get; set; }
    [Field(3)] public partial double MinValidFrameRatio { get; set; }
}
