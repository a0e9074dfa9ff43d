namespace Velmora.Runtime;

/// <summary>A view of which a running client has one.</summary>
public abstract class SingletonComponent<T> : View
    where T : SingletonComponent<T>
{
    private static T? instance;
    private readonly Loop home = Loop.Current;

    public static bool Exists => instance?.home == Loop.Current;

    public static T? Instance
    {
        get
        {
            if (!Exists)
            {
                Log.Warn($"[SingletonComponent] Returning null instance for component of type {typeof(T).Name}.");
            }

            return Exists ? instance : null;
        }
    }

    protected override void OnCreated() => SetInstance();

    /// <summary>The first one stays.</summary>
    private void SetInstance()
    {
        if (Exists && instance != this)
        {
            Log.Warn($"[SingletonComponent] Instance already set for type {typeof(T).Name}");
            return;
        }

        instance = (T)this;
    }
}
