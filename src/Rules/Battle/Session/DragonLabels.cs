namespace Kelvar.Battle;

/// <summary>Names dragons in reports by their kind and a number, which tells those of one kind apart.</summary>
internal sealed class DragonLabels
{
    private readonly Dictionary<string, int> _sameDragons = [];
    private readonly Dictionary<BattleDragonModel, string> _labels = [];

    /// <summary>A dragon keeps the label that it got first.</summary>
    public string this[BattleDragonModel dragon]
    {
        get
        {
            if (!_labels.TryGetValue(dragon, out var label))
            {
                var number = _sameDragons[dragon.DragonId] = _sameDragons.GetValueOrDefault(dragon.DragonId) + 1;
                _labels[dragon] = label = $"{dragon.DragonId} - {number}";
            }

            return label;
        }
    }
}
