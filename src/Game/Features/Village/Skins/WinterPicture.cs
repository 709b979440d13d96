using Kelvar.Engine;

namespace Kelvar;

/// <summary>Dresses a picture of the village for the winter by the date alone, because it is shown before the game has heard of any season.</summary>
public sealed partial class WinterPicture : Component
{
    private const string Skin = "environments/homescreen/winter/";

    protected override void OnCreated()
    {
        if (FrameTime.Provider.GetLocalNow() is not ({ Month: 12 or 1 } or { Month: 2, Day: < 5 }))
        {
            return;
        }

        foreach (var (drawing, pictures) in ThruskSkinMaterialMapper.Of(GameObject))
        {
            var seasonal = Skin + Path.GetFileName(drawing.Name);
            if (Sprites.Exists(seasonal))
            {
                pictures.ToList().ForEach(picture => picture.Art = Sprites.Get(seasonal));
            }
        }
    }
}
