// Areas whose first file is still to come; each line goes when it does.
namespace Gridwise.Games.PictureCross { }
