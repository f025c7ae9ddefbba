// A desktop for tests: its programs come from a JSON file, and what is done to them goes into a log.
// Of UI Automation it has only what Desktop.cs uses. mono.ts describes the file.
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Web.Script.Serialization;

public class StandInElement
{
    public string name = "", id = "", type = "", pattern = "";
    public double[] box;
    public int missedLooks;
    public bool gone;
}

public class StandInProgram
{
    public string process = "", title = "";
    public bool windowless, staysBehind, covered;
    public List<StandInElement> elements = new List<StandInElement>();
}

public static class StandIn
{
    public static List<StandInProgram> Programs;
    static string folder;

    public static void Record(string what)
    {
        File.AppendAllText(Path.Combine(folder, "log"), what + "\0");
    }

    public static void Main(string[] args)
    {
        folder = args[0];
        string text = File.ReadAllText(Path.Combine(folder, "programs.json"));
        Programs = new JavaScriptSerializer().Deserialize<List<StandInProgram>>(text);
        Console.Out.Write(Desktop.Run(Console.In.ReadToEnd()));
    }
}

#if STAND_IN
// A program's place in the list, from 1, is its window handle and its process id.
static class Native
{
    static int inFront;

    public static void UseRealPixels() { }

    public static IEnumerable<MainWindow> WindowsOf(string processName)
    {
        return StandIn.Programs
            .Select((program, at) => new MainWindow
            {
                Handle = new IntPtr(program.windowless ? 0 : at + 1),
                Title = program.title,
                ProcessId = at + 1
            })
            .Where(window => StandIn.Programs[window.ProcessId - 1].process == processName);
    }

    public static void Raise(IntPtr window)
    {
        if (!StandIn.Programs[(int)window - 1].staysBehind) inFront = (int)window;
    }

    public static int ProcessInFront() { return inFront; }
    public static int ProcessAt(int x, int y) { return StandIn.Programs[inFront - 1].covered ? 0 : inFront; }
    public static void Click(int x, int y) { StandIn.Record("mouse " + x + "," + y); }

    public static void SendKeys(string keys)
    {
        StandIn.Record("keys " + keys);
        if (keys == "%{TAB}") inFront = 0;
    }

    public static void WithClipboard(string text, Action work)
    {
        StandIn.Record("clipboard " + text);
        work();
    }
}
#endif

namespace System.Windows
{
    public struct Rect
    {
        public double X, Y, Width, Height;
        public bool IsEmpty;
    }
}

namespace System.Windows.Automation
{
    public enum TreeScope { Descendants }
    public class AutomationProperty { internal Func<StandInElement, object> Read; }
    public class AutomationPattern { internal string Name; internal Func<string, object> For; }

    public class ControlType
    {
        public static readonly ControlType ListItem = new ControlType(), Text = new ControlType();
    }

    public class PropertyCondition
    {
        internal readonly Func<StandInElement, bool> Fits;

        public PropertyCondition(AutomationProperty property, object value)
        {
            Fits = element => value.Equals(property.Read(element));
        }
    }

    public class InvokePattern
    {
        public static readonly AutomationPattern Pattern =
            new AutomationPattern { Name = "invoke", For = name => new InvokePattern { name = name } };
        string name;
        public void Invoke() { StandIn.Record("invoke " + name); }
    }

    public class ValuePattern
    {
        public static readonly AutomationPattern Pattern =
            new AutomationPattern { Name = "value", For = name => new ValuePattern { name = name } };
        string name;
        public void SetValue(string value) { StandIn.Record("value " + name + " " + value); }
    }

    public class SelectionItemPattern
    {
        public static readonly AutomationPattern Pattern =
            new AutomationPattern { Name = "select", For = name => new SelectionItemPattern { name = name } };
        string name;
        public void Select() { StandIn.Record("select " + name); }
    }

    public class AutomationElementCollection
    {
        internal List<AutomationElement> All;
        public int Count { get { return All.Count; } }
        public AutomationElement this[int at] { get { return All[at]; } }
    }

    public class AutomationElement
    {
        public static readonly AutomationProperty
            NameProperty = new AutomationProperty { Read = element => element.name },
            AutomationIdProperty = new AutomationProperty { Read = element => element.id },
            ControlTypeProperty = new AutomationProperty
            {
                Read = element => element.type == "item" ? ControlType.ListItem
                    : element.type == "text" ? ControlType.Text : null
            };

        public struct Information
        {
            public string Name;
            public Rect BoundingRectangle;
        }

        StandInElement self;
        List<StandInElement> below;

        public static AutomationElement FromHandle(IntPtr window)
        {
            StandInProgram program = StandIn.Programs[(int)window - 1];
            return new AutomationElement { self = new StandInElement { name = program.title }, below = program.elements };
        }

        public Information Current
        {
            get
            {
                if (self.gone) throw new InvalidOperationException("The element is gone");
                double[] box = self.box;
                Rect bounds = box == null
                    ? new Rect { IsEmpty = true }
                    : new Rect { X = box[0], Y = box[1], Width = box[2], Height = box[3] };
                return new Information { Name = self.name, BoundingRectangle = bounds };
            }
        }

        public AutomationElementCollection FindAll(TreeScope scope, PropertyCondition condition)
        {
            var found = below.Where(condition.Fits).Where(element => element.missedLooks-- <= 0);
            return new AutomationElementCollection
            {
                All = found.Select(element => new AutomationElement { self = element }).ToList()
            };
        }

        public AutomationElement FindFirst(TreeScope scope, PropertyCondition condition)
        {
            return FindAll(scope, condition).All.FirstOrDefault();
        }

        public bool TryGetCurrentPattern(AutomationPattern kind, out object pattern)
        {
            pattern = self.pattern == kind.Name ? kind.For(self.name) : null;
            return pattern != null;
        }

        public void SetFocus() { StandIn.Record("focus " + self.name); }
    }
}
