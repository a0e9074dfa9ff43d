namespace Velmora.Runtime;

/// <summary>A view that is set up once, comes to life at each showing, and whose events are bound exactly while it is shown.</summary>
public class BaseView : View
{
    private bool initialized;
    private bool eventsBound;
    private bool isStarted;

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

    protected override void OnFirstFrame()
    {
        isStarted = true;
        Init();
        Activate();
    }

    protected override void OnEnabled()
    {
        if (isStarted)
        {
            Activate();
        }
    }

    protected override void OnDisabled() => RemoveEvent();

    private void Activate()
    {
        OnActive();
        AddEvent();
    }
}
