using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The place of an object: a rectangle attached to the parent's rectangle by anchors, rotated and scaled about its pivot. Y points upwards.</summary>
public sealed class RectTransform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 position;
    private Vector2 sizeOffset = new(100);
    private Vector2 scale = Vector2.One;
    private Vector2 size;
    private Vector2 shift;
    private float rotation;
    private bool sizeKnown;

    internal RectTransform(Node node) => Node = node;

    public Node Node { get; }

    /// <summary>The point in the parent's rectangle, from 0 to 1, to which the lower left corner is attached.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            if (anchorMin == value)
                return;
            anchorMin = value;
            Resized();
        }
    }

    /// <summary>The point in the parent's rectangle, from 0 to 1, to which the upper right corner is attached.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            if (anchorMax == value)
                return;
            anchorMax = value;
            Resized();
        }
    }

    /// <summary>The point in this rectangle, from 0 to 1, about which it rotates and scales, and which <see cref="AnchoredPosition"/> places.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value)
                return;
            pivot = value;
            Moved();
            Node.Touch(NodeChange.Look);
        }
    }

    /// <summary>The pivot's distance from its reference point between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => position;
        set
        {
            if (position == value)
                return;
            position = value;
            Moved();
        }
    }

    /// <summary>The size minus the distance between the anchors. If both anchors are the same point, this is the whole size.</summary>
    public Vector2 SizeOffset
    {
        get => sizeOffset;
        set
        {
            if (sizeOffset == value)
                return;
            sizeOffset = value;
            Resized();
        }
    }

    /// <summary>The lower left corner's distance from its anchor.</summary>
    public Vector2 OffsetMin
    {
        get => position - sizeOffset * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeOffset -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>The upper right corner's distance from its anchor.</summary>
    public Vector2 OffsetMax
    {
        get => position + sizeOffset * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeOffset += change;
            AnchoredPosition += change * pivot;
        }
    }

    public Vector2 Scale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            Moved();
        }
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;
            rotation = value;
            Moved();
        }
    }

    /// <summary>Moves the drawing only. Layout, positions and hits ignore it. A pressed button uses it to sink.</summary>
    public Vector2 Shift
    {
        get => shift;
        set
        {
            if (shift == value)
                return;
            shift = value;
            Moved();
        }
    }

    public float X
    {
        get => position.X;
        set => AnchoredPosition = position with { X = value };
    }

    public float Y
    {
        get => position.Y;
        set => AnchoredPosition = position with { Y = value };
    }

    /// <summary>Width and height. Setting them keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            if (sizeKnown)
                return size;
            size = sizeOffset;
            if (anchorMin != anchorMax && Node.Parent is { } parent)
                size += (anchorMax - anchorMin) * parent.Rect.Size;
            sizeKnown = true;
            return size;
        }
        set => SizeOffset += value - Size;
    }

    public float Width
    {
        get => Size.X;
        set => Size = Size with { X = value };
    }

    public float Height
    {
        get => Size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>The lower left corner, relative to this object's pivot.</summary>
    public Vector2 LocalMin => -pivot * Size;

    /// <summary>The upper right corner, relative to this object's pivot.</summary>
    public Vector2 LocalMax => (Vector2.One - pivot) * Size;

    public Vector2 LocalCentre => (new Vector2(0.5f) - pivot) * Size;

    /// <summary>The pivot, relative to the parent's pivot.</summary>
    public Vector2 LocalPosition
    {
        get
        {
            if (Node.Parent is not { } parent)
                return position;
            var area = parent.Rect.Size;
            return (anchorMin - parent.Rect.pivot + (anchorMax - anchorMin) * pivot) * area + position;
        }
        set => AnchoredPosition += value - LocalPosition;
    }

    /// <summary>Converts from this object's space to the parent's. The origin of each is its pivot.</summary>
    public Matrix3x2 ToParent
    {
        get
        {
            var place = LocalPosition;
            if (rotation == 0)
                return new Matrix3x2(scale.X, 0, 0, scale.Y, place.X, place.Y);
            return Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(rotation * MathF.PI / 180) * Matrix3x2.CreateTranslation(place);
        }
    }

    /// <summary>Converts from this object's space, with its pivot as origin, to canvas units.</summary>
    public Matrix3x2 ToWorld
    {
        get
        {
            var matrix = ToParent;
            for (var above = Node.Parent; above is not null; above = above.Parent)
                matrix *= above.Rect.ToParent;
            return matrix;
        }
    }

    /// <summary>The pivot in canvas units.</summary>
    public Vector2 WorldPosition
    {
        get => ToWorld.Translation;
        set => LocalPosition = Node.Parent is { } parent ? parent.Rect.FromCanvas(value) : value;
    }

    public Vector2 ToCanvas(Vector2 local) => Vector2.Transform(local, ToWorld);

    /// <summary>Converts a point of the canvas to this object's space.</summary>
    public Vector2 FromCanvas(Vector2 point) => Matrix3x2.Invert(ToWorld, out var back) ? Vector2.Transform(point, back) : default;

    /// <summary>Converts a point of the canvas to painting coordinates: from the object's top left corner, y downwards.</summary>
    public Vector2 ToDrawing(Vector2 canvasPoint)
    {
        var point = FromCanvas(canvasPoint);
        return new Vector2(point.X - LocalMin.X, LocalMax.Y - point.Y);
    }

    /// <summary>Converts a point in painting coordinates to the canvas.</summary>
    public Vector2 FromDrawing(Vector2 point) => ToCanvas(new Vector2(LocalMin.X + point.X, LocalMax.Y - point.Y));

    public bool Contains(Vector2 canvasPoint)
    {
        var point = FromCanvas(canvasPoint);
        var min = LocalMin;
        var max = LocalMax;
        return point.X >= min.X && point.X < max.X && point.Y >= min.Y && point.Y < max.Y;
    }

    /// <summary>Fills the whole parent except for these margins.</summary>
    public void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        AnchorMin = default;
        AnchorMax = Vector2.One;
        OffsetMin = new Vector2(left, bottom);
        OffsetMax = new Vector2(-right, -top);
    }

    /// <summary>Places the rectangle by its distance from the parent's top left corner, with y downwards as in a drawing. The pivot stays the same.</summary>
    public void Place(float left, float top, float width, float height)
    {
        AnchorMin = AnchorMax = new Vector2(0, 1);
        SizeOffset = new Vector2(width, height);
        AnchoredPosition = new Vector2(left + width * pivot.X, -top - height * (1 - pivot.Y));
    }

    /// <summary>Attaches a point of this rectangle to a point of the parent's, both from 0 to 1.</summary>
    public void Attach(Vector2 anchor, Vector2 ownPoint, Vector2 offset, Vector2 dimensions)
    {
        AnchorMin = AnchorMax = anchor;
        Pivot = ownPoint;
        SizeOffset = dimensions;
        AnchoredPosition = offset;
    }

    internal void ParentChanged() => Resized(false);

    internal void ChildrenChanged() => LayoutSystem.Changed(Node);

    internal void KeepPlace(Matrix3x2 place, Vector2 oldSize)
    {
        Size = oldSize;
        var above = Node.Parent?.Rect.ToWorld ?? Matrix3x2.Identity;
        if (!Matrix3x2.Invert(above, out var back))
            return;
        var local = place * back;
        LocalPosition = local.Translation;
        Rotation = MathF.Atan2(local.M12, local.M11) * 180 / MathF.PI;
        Scale = new Vector2(new Vector2(local.M11, local.M12).Length(), new Vector2(local.M21, local.M22).Length());
    }

    private void Moved() => Node.Touch(NodeChange.Place);

    private void Resized(bool own = true)
    {
        if (own)
            Node.Touch(NodeChange.Place);
        if (!sizeKnown)
            return;
        sizeKnown = false;
        ChildrenChanged();
        Node.Parent?.Rect.ChildrenChanged();
        for (var i = 0; i < Node.Components.Count; i++)
            if (Node.Components[i].IsCreated)
                Node.Components[i].OnResized();
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i].Rect;
            if (child.anchorMin != child.anchorMax)
                child.Resized(false);
        }
    }
}
