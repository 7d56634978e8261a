// Areas whose first file is still to come; each line goes when it does.
namespace Gridwise.AppFrame { }
namespace Gridwise.Games.Number { }
namespace Gridwise.Games.PictureCross { }
namespace Gridwise.Hub { }
namespace Gridwise.Save { }
namespace Gridwise.Wallet { }
