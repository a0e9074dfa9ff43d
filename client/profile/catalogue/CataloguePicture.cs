using Avalonia.Media.Imaging;

namespace Velmora.Client;

/// <summary>
/// A picture that a row of the catalogue names. It is loaded when somebody wants to see it, once for all rows that name it.
/// </summary>
/// <param name="family">Tells apart what pictures of the same name are for.</param>
internal sealed class CataloguePicture(string family, Action changed)
{
    private Bitmap? picture;

    /// <summary>Its address. A name that the content does not know gives no picture.</summary>
    public string Name
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Picture = null;
            }
        }
    } = "";

    public Bitmap? Picture { get => picture; set => Observable.Change(ref picture, value, changed); }

    /// <summary>Loads it without making the frame wait; what can't be loaded leaves what is there.</summary>
    public async Task<Bitmap?> LoadAsync()
    {
        string name = Name;
        if (name.Length > 0 && await GameAssetManager.instance.LoadAvatarAssetAsync($"{family}_{name}", name) is { } loaded && name == Name)
        {
            Picture = loaded;
        }

        return Picture;
    }
}
