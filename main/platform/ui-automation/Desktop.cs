// Reads and operates the window of another program through UI Automation.
// Windows PowerShell compiles this file at each call: keep it ASCII and C# 5.
using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics;
using System.Linq;
using System.Runtime.InteropServices;
using System.Text;
using System.Threading;
using System.Web.Script.Serialization;
using System.Windows.Automation;
#if !STAND_IN
using System.Windows.Forms;
#endif

public static class Desktop
{
    const int MostEntries = 50;

    // Order and answer are Base64 of UTF-8 JSON; order.ts has their shapes.
    public static string Run(string input)
    {
        var json = new JavaScriptSerializer();
        object answer;
        try
        {
            string text = Encoding.UTF8.GetString(Convert.FromBase64String(input));
            answer = Answer(json.Deserialize<Dictionary<string, object>>(text));
        }
        catch (Exception error)
        {
            answer = new { success = false, error = error.Message };
        }
        return Convert.ToBase64String(Encoding.UTF8.GetBytes(json.Serialize(answer)));
    }

    static object Answer(Dictionary<string, object> order)
    {
        Native.UseRealPixels();
        MainWindow window = ((IEnumerable)order["processes"]).Cast<string>()
            .SelectMany(name => Native.WindowsOf(name))
            .FirstOrDefault(found => found.Handle != IntPtr.Zero);
        if (window == null) throw new Exception("Target window not found");
        if ((string)order["task"] == "act") return Act(window, order);
        var messages = ReadChat(window).Select(text => new { content = text }).ToArray();
        return new { success = true, windowTitle = window.Title, messages = messages };
    }

    static List<string> ReadChat(MainWindow window)
    {
        try
        {
            AutomationElement root = AutomationElement.FromHandle(window.Handle);
            List<string> items = LastNames(root, ControlType.ListItem, 1);
            // Shorter texts are the labels of buttons.
            return items.Count > 0 ? items : LastNames(root, ControlType.Text, 3);
        }
        catch (Exception)
        {
            // Elements come and go while a chat is drawn.
            return new List<string>();
        }
    }

    static List<string> LastNames(AutomationElement root, ControlType type, int shortest)
    {
        AutomationElementCollection all = root.FindAll(
            TreeScope.Descendants, new PropertyCondition(AutomationElement.ControlTypeProperty, type));
        var names = new List<string>();
        for (int at = Math.Max(0, all.Count - MostEntries); at < all.Count; at++)
        {
            string name = (all[at].Current.Name ?? "").Trim();
            if (name.Length >= shortest) names.Add(name);
        }
        return names;
    }

    static object Act(MainWindow window, Dictionary<string, object> order)
    {
        string type = (string)order["type"];
        string target = (string)order["target"];
        AutomationElement root = AutomationElement.FromHandle(window.Handle);
        Func<AutomationElement> find = () => Find(root, target, Convert.ToDouble(order["waitMs"]));
        switch (type)
        {
            case "click":
                Click(window, find());
                break;
            case "type":
                Enter(window, find(), (string)order["text"]);
                break;
            case "key":
                Press(window, target == "" ? root : find(), (string)order["key"]);
                return new { success = true };
            case "focus":
                find().SetFocus();
                break;
            case "select":
                var item = Pattern<SelectionItemPattern>(find(), SelectionItemPattern.Pattern);
                if (item == null) throw new Exception("Element cannot be selected: " + target);
                item.Select();
                break;
            default:
                throw new Exception("Unknown action: " + type);
        }
        return new { success = true, target = target };
    }

    static AutomationElement Find(AutomationElement root, string target, double waitMs)
    {
        Stopwatch watch = Stopwatch.StartNew();
        // An empty target would fit any element without a name.
        while (target != "")
        {
            AutomationElement element = First(root, AutomationElement.NameProperty, target)
                ?? First(root, AutomationElement.AutomationIdProperty, target);
            if (element != null) return element;
            if (watch.ElapsedMilliseconds >= waitMs) break;
            Thread.Sleep(200);
        }
        throw new Exception("Element not found: " + target);
    }

    static AutomationElement First(AutomationElement root, AutomationProperty property, string value)
    {
        return root.FindFirst(TreeScope.Descendants, new PropertyCondition(property, value));
    }

    static T Pattern<T>(AutomationElement element, AutomationPattern kind) where T : class
    {
        object pattern;
        return element.TryGetCurrentPattern(kind, out pattern) ? (T)pattern : null;
    }

    static void Click(MainWindow window, AutomationElement element)
    {
        var button = Pattern<InvokePattern>(element, InvokePattern.Pattern);
        if (button != null)
        {
            button.Invoke();
            return;
        }
        Native.Raise(window.Handle);
        Thread.Sleep(100);
        RequireInFront(window);
        System.Windows.Rect box = element.Current.BoundingRectangle;
        if (box.IsEmpty) throw new Exception("Element is not on the screen");
        int x = (int)(box.X + box.Width / 2);
        int y = (int)(box.Y + box.Height / 2);
        // A window that stays on top would get the click.
        if (Native.ProcessAt(x, y) != window.ProcessId) throw new Exception("Element is covered by another window");
        Native.Click(x, y);
    }

    static void Enter(MainWindow window, AutomationElement element, string text)
    {
        // Older programs show a line's end only when it is written in the way of Windows.
        text = text.Replace("\r\n", "\n").Replace("\n", "\r\n");
        var field = Pattern<ValuePattern>(element, ValuePattern.Pattern);
        if (field != null)
        {
            field.SetValue(text);
            return;
        }
        // Typed, Latin letters would end in the list of an input method.
        Native.WithClipboard(text, () => Press(window, element, "^v"));
    }

    static void Press(MainWindow window, AutomationElement element, string keys)
    {
        List<string> strokes = Strokes(keys);
        Native.Raise(window.Handle);
        element.SetFocus();
        Thread.Sleep(100);
        foreach (string stroke in strokes)
        {
            // Keys go to whatever is in front, and the user or the last stroke may have changed that.
            RequireInFront(window);
            Native.SendKeys(stroke);
        }
    }

    // Cuts send-keys notation into single keys, each with its modifiers. Groups are cut too:
    // sent whole, (%{TAB}text) would type into another program unchecked.
    static List<string> Strokes(string keys)
    {
        var strokes = new List<string>();
        var groups = new Stack<string>();
        string modifiers = "";
        int at = 0;
        for (; at < keys.Length; at++)
        {
            char sign = keys[at];
            int end = sign == '{' ? keys.IndexOf('}', Math.Min(at + 2, keys.Length)) : at;
            if (end < 0 || (sign == ')' && groups.Count == 0)) break;
            if ("+^%".IndexOf(sign) >= 0)
            {
                modifiers += sign;
                continue;
            }
            if (sign == '(') groups.Push(modifiers);
            else if (sign == ')') groups.Pop();
            else strokes.Add(string.Concat(groups) + modifiers + keys.Substring(at, end + 1 - at));
            modifiers = "";
            at = end;
        }
        if (at < keys.Length || groups.Count > 0 || modifiers != "") throw new Exception("Invalid key sequence: " + keys);
        return strokes;
    }

    // By process, so that the program's own dialogs count too.
    static void RequireInFront(MainWindow window)
    {
        if (Native.ProcessInFront() != window.ProcessId) throw new Exception("Target window is not in front");
    }
}

class MainWindow
{
    public IntPtr Handle;
    public string Title;
    public int ProcessId;
}

#if !STAND_IN
static class Native
{
    const int Restore = 9;
    const uint LeftDown = 0x2;
    const uint LeftUp = 0x4;

    [StructLayout(LayoutKind.Sequential)]
    struct Point
    {
        public int X;
        public int Y;
    }

    [DllImport("user32.dll")] static extern bool SetProcessDPIAware();
    [DllImport("user32.dll")] static extern bool IsIconic(IntPtr window);
    [DllImport("user32.dll")] static extern bool ShowWindow(IntPtr window, int command);
    [DllImport("user32.dll")] static extern bool SetForegroundWindow(IntPtr window);
    [DllImport("user32.dll")] static extern IntPtr GetForegroundWindow();
    [DllImport("user32.dll")] static extern IntPtr WindowFromPoint(Point point);
    [DllImport("user32.dll")] static extern IntPtr GetAncestor(IntPtr window, uint which);
    [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out int process);
    [DllImport("user32.dll")] static extern bool SetCursorPos(int x, int y);
    [DllImport("user32.dll")] static extern void mouse_event(uint flags, uint x, uint y, uint data, UIntPtr extra);

    // On a scaled display, rectangles and the pointer would else count in different units.
    public static void UseRealPixels()
    {
        SetProcessDPIAware();
    }

    public static IEnumerable<MainWindow> WindowsOf(string processName)
    {
        return Process.GetProcessesByName(processName).Select(process => new MainWindow
        {
            Handle = process.MainWindowHandle,
            Title = process.MainWindowTitle,
            ProcessId = process.Id
        });
    }

    public static void Raise(IntPtr window)
    {
        if (IsIconic(window)) ShowWindow(window, Restore);
        // Windows may refuse this to a process in the background, and grant it to UI Automation.
        if (!SetForegroundWindow(window)) AutomationElement.FromHandle(window).SetFocus();
    }

    public static int ProcessInFront()
    {
        return ProcessOf(GetForegroundWindow());
    }

    // Of the outermost window: an embedded browser draws in a process of its own.
    public static int ProcessAt(int x, int y)
    {
        const uint Root = 2;
        return ProcessOf(GetAncestor(WindowFromPoint(new Point { X = x, Y = y }), Root));
    }

    static int ProcessOf(IntPtr window)
    {
        int process;
        return GetWindowThreadProcessId(window, out process) == 0 ? 0 : process;
    }

    public static void Click(int x, int y)
    {
        if (!SetCursorPos(x, y)) throw new Exception("The pointer cannot be moved");
        mouse_event(LeftDown, 0, 0, 0, UIntPtr.Zero);
        mouse_event(LeftUp, 0, 0, 0, UIntPtr.Zero);
    }

    public static void SendKeys(string keys)
    {
        System.Windows.Forms.SendKeys.SendWait(keys);
    }

    // Afterwards it holds again what the user had in it.
    public static void WithClipboard(string text, Action work)
    {
        var kept = new DataObject();
        IDataObject before = Clipboard.GetDataObject();
        foreach (string format in new[] { DataFormats.UnicodeText, DataFormats.Html, DataFormats.Rtf, DataFormats.FileDrop, DataFormats.Bitmap })
        {
            if (before != null && before.GetDataPresent(format)) kept.SetData(format, before.GetData(format));
        }
        PutOnClipboard(text);
        try
        {
            work();
            // The program fetches the text when it gets to the keys.
            Thread.Sleep(300);
        }
        finally
        {
            PutOnClipboard(kept);
        }
    }

    // Other programs open it now and then, too.
    static void PutOnClipboard(object data)
    {
        Clipboard.SetDataObject(data, true, 10, 100);
    }
}
#endif
