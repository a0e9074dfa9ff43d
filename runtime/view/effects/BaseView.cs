namespace Velmora.Runtime;

/// <summary>A view that is set up once, comes to life at each showing, and whose events are bound exactly while it is shown.</summary>
public class BaseView : View
{
    private bool initialized;
    private bool eventsBound;

    public void Init()
    {
        if (!initialized)
        {
            initialized = true;
            OnInit();
        }
    }

    public void AddEvent()
    {
        if (!eventsBound)
        {
            eventsBound = true;
            OnAddEvent();
        }
    }

    public void RemoveEvent()
    {
        if (eventsBound)
        {
            eventsBound = false;
            OnRemoveEvent();
        }
    }

    protected virtual void OnInit() { }
    protected virtual void OnActive() { }
    protected virtual void OnAddEvent() { }
    protected virtual void OnRemoveEvent() { }

    /// <summary>At once, and not in the next frame: an effect would be seen in its end state before it begins.</summary>
    protected override void OnEnabled()
    {
        Init();
        OnActive();
        AddEvent();
    }

    protected override void OnDisabled() => RemoveEvent();
}
