/*
 * Creates the first tables of the SQLite database: players, what belongs to them, and the files,
 * mails and protection keys that stand on their own. Most tables hang on "Players" and lose their
 * rows when the player is deleted, while "Files" is shared and guarded against deletion as long as
 * an issue refers to it. Up creates the tables that are referred to before those that refer to
 * them, then the indexes. Down goes the other way and removes all data.
 */
using System;
using Microsoft.EntityFrameworkCore.Migrations;

#nullable disable

namespace Gridwise.Server.Data.Migrations.Sqlite
{
    /// <inheritdoc />
    public partial class First : Migration
    {
        /// <inheritdoc />
        protected override void Up(MigrationBuilder migrationBuilder)
        {
            // These are the columns in which ASP.NET Core Data Protection keeps its key ring
            // through Entity Framework. Whatever was protected with these keys can't be read again
            // once the rows are gone.
            migrationBuilder.CreateTable(
                name: "DataProtectionKeys",
                columns: table => new
                {
                    Id = table.Column<int>(type: "INTEGER", nullable: false)
                        .Annotation("Sqlite:Autoincrement", true),
                    FriendlyName = table.Column<string>(type: "TEXT", nullable: true),
                    Xml = table.Column<string>(type: "TEXT", nullable: true)
                },
                constraints: table =>
                {
                    table.PrimaryKey("PK_DataProtectionKeys", x => x.Id);
                });

            // A file is stored under its hash, so issues with the same content can share a single
            // row. "Length" stands beside the bytes, so that a size can be read without loading
            // the blob.
            migrationBuilder.CreateTable(
                name: "Files",
                columns: table => new
                {
                    Hash = table.Column<string>(type: "TEXT", nullable: false),
                    Bytes = table.Column<byte[]>(type: "BLOB", nullable: false),
                    Length = table.Column<int>(type: "INTEGER", nullable: false)
                },
                constraints: table =>
                {
                    // Inserting a hash that is already there fails, so the writer has to check for
                    // the file or handle the conflict.
                    table.PrimaryKey("PK_Files", x => x.Hash);
                });

            // One row is one sent mail. The address is plain text without a reference to
            // "Players", so mails to addresses without an account can be recorded too, and
            // deleting an account doesn't reset their count.
            migrationBuilder.CreateTable(
                name: "Mails",
                columns: table => new
                {
                    Id = table.Column<int>(type: "INTEGER", nullable: false)
                        .Annotation("Sqlite:Autoincrement", true),
                    Address = table.Column<string>(type: "TEXT", nullable: false),
                    Sent = table.Column<DateTime>(type: "TEXT", nullable: false)
                },
                constraints: table =>
                {
                    table.PrimaryKey("PK_Mails", x => x.Id);
                });

            // Joins the columns of ASP.NET Core Identity, from "UserName" to "AccessFailedCount",
            // with those of the Player class. SQLite doesn't enforce the maximum lengths, so the
            // 60 characters of "Name", the same as Player.LongestName, have to be checked before
            // saving. "Version" holds ticks, which fit because an SQLite INTEGER takes up to 64
            // bits.
            migrationBuilder.CreateTable(
                name: "Players",
                columns: table => new
                {
                    Id = table.Column<string>(type: "TEXT", nullable: false),
                    Name = table.Column<string>(type: "TEXT", maxLength: 60, nullable: false),
                    Provider = table.Column<string>(type: "TEXT", nullable: false),
                    DeviceKey = table.Column<byte[]>(type: "BLOB", nullable: true),
                    Version = table.Column<long>(type: "INTEGER", nullable: false),
                    Size = table.Column<long>(type: "INTEGER", nullable: false),
                    Seen = table.Column<DateTime>(type: "TEXT", nullable: false),
                    BrowserCode = table.Column<string>(type: "TEXT", nullable: true),
                    BrowserCodeEnds = table.Column<DateTime>(type: "TEXT", nullable: false),
                    UserName = table.Column<string>(type: "TEXT", maxLength: 256, nullable: true),
                    NormalizedUserName = table.Column<string>(type: "TEXT", maxLength: 256, nullable: true),
                    Email = table.Column<string>(type: "TEXT", maxLength: 256, nullable: true),
                    NormalizedEmail = table.Column<string>(type: "TEXT", maxLength: 256, nullable: true),
                    EmailConfirmed = table.Column<bool>(type: "INTEGER", nullable: false),
                    PasswordHash = table.Column<string>(type: "TEXT", nullable: true),
                    SecurityStamp = table.Column<string>(type: "TEXT", nullable: true),
                    ConcurrencyStamp = table.Column<string>(type: "TEXT", nullable: true),
                    PhoneNumber = table.Column<string>(type: "TEXT", nullable: true),
                    PhoneNumberConfirmed = table.Column<bool>(type: "INTEGER", nullable: false),
                    TwoFactorEnabled = table.Column<bool>(type: "INTEGER", nullable: false),
                    LockoutEnd = table.Column<DateTimeOffset>(type: "TEXT", nullable: true),
                    LockoutEnabled = table.Column<bool>(type: "INTEGER", nullable: false),
                    AccessFailedCount = table.Column<int>(type: "INTEGER", nullable: false)
                },
                constraints: table =>
                {
                    // The text id is what the "Owner" and "UserId" columns of the other tables
                    // point to.
                    table.PrimaryKey("PK_Players", x => x.Id);
                });

            // "Text" may be null, so a row can exist with a version but without content. Readers
            // have to tell that from an empty text.
            migrationBuilder.CreateTable(
                name: "Documents",
                columns: table => new
                {
                    Owner = table.Column<string>(type: "TEXT", nullable: false),
                    Path = table.Column<string>(type: "TEXT", nullable: false),
                    Text = table.Column<string>(type: "TEXT", nullable: true),
                    Written = table.Column<long>(type: "INTEGER", nullable: false),
                    Version = table.Column<long>(type: "INTEGER", nullable: false)
                },
                constraints: table =>
                {
                    // A path is unique within one player, and different players can use the same
                    // path.
                    table.PrimaryKey("PK_Documents", x => new { x.Owner, x.Path });
                    // Deleting a player removes the documents too. SQLite does this only on
                    // connections that have foreign keys switched on, as Entity Framework Core has
                    // by default.
                    table.ForeignKey(
                        name: "FK_Documents_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Gives a player's named issue its content by pointing to a file's hash. The file has
            // to be stored before the issue, or the reference fails.
            migrationBuilder.CreateTable(
                name: "Issues",
                columns: table => new
                {
                    Owner = table.Column<string>(type: "TEXT", nullable: false),
                    Name = table.Column<string>(type: "TEXT", nullable: false),
                    Hash = table.Column<string>(type: "TEXT", nullable: false)
                },
                constraints: table =>
                {
                    // A name stands for one file per player. To give it new content, the row's
                    // hash is changed and no second row is added.
                    table.PrimaryKey("PK_Issues", x => new { x.Owner, x.Name });
                    // A file can't be deleted while any issue uses it. If two issues share a hash,
                    // deleting one leaves the file in use, and only after the second is gone can
                    // the file go.
                    table.ForeignKey(
                        name: "FK_Issues_Files_Hash",
                        column: x => x.Hash,
                        principalTable: "Files",
                        principalColumn: "Hash",
                        onDelete: ReferentialAction.Restrict);
                    // Deleting a player deletes the issues but not the files, because the
                    // reference runs from the issue to the file.
                    table.ForeignKey(
                        name: "FK_Issues_Players_Owner",
                        column: x => x.Owner,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Identity's claims of a player. The key is a number of its own, so a player can hold
            // several claims of the same type.
            migrationBuilder.CreateTable(
                name: "PlayerClaims",
                columns: table => new
                {
                    Id = table.Column<int>(type: "INTEGER", nullable: false)
                        .Annotation("Sqlite:Autoincrement", true),
                    UserId = table.Column<string>(type: "TEXT", nullable: false),
                    ClaimType = table.Column<string>(type: "TEXT", nullable: true),
                    ClaimValue = table.Column<string>(type: "TEXT", nullable: true)
                },
                constraints: table =>
                {
                    table.PrimaryKey("PK_PlayerClaims", x => x.Id);
                    // The claims go with their player and need no separate clean-up.
                    table.ForeignKey(
                        name: "FK_PlayerClaims_Players_UserId",
                        column: x => x.UserId,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Links an account at an outside sign-in provider to a player.
            migrationBuilder.CreateTable(
                name: "PlayerLogins",
                columns: table => new
                {
                    LoginProvider = table.Column<string>(type: "TEXT", nullable: false),
                    ProviderKey = table.Column<string>(type: "TEXT", nullable: false),
                    ProviderDisplayName = table.Column<string>(type: "TEXT", nullable: true),
                    UserId = table.Column<string>(type: "TEXT", nullable: false)
                },
                constraints: table =>
                {
                    // An outside account belongs to one player at most, since provider and key
                    // together are unique. The player isn't part of the key, so one player can
                    // have several logins.
                    table.PrimaryKey("PK_PlayerLogins", x => new { x.LoginProvider, x.ProviderKey });
                    table.ForeignKey(
                        name: "FK_PlayerLogins_Players_UserId",
                        column: x => x.UserId,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Identity's stored tokens, which are found by player, provider and name.
            migrationBuilder.CreateTable(
                name: "PlayerTokens",
                columns: table => new
                {
                    UserId = table.Column<string>(type: "TEXT", nullable: false),
                    LoginProvider = table.Column<string>(type: "TEXT", nullable: false),
                    Name = table.Column<string>(type: "TEXT", nullable: false),
                    Value = table.Column<string>(type: "TEXT", nullable: true)
                },
                constraints: table =>
                {
                    // There is one value for each such combination, so a renewed token replaces
                    // the old value.
                    table.PrimaryKey("PK_PlayerTokens", x => new { x.UserId, x.LoginProvider, x.Name });
                    table.ForeignKey(
                        name: "FK_PlayerTokens_Players_UserId",
                        column: x => x.UserId,
                        principalTable: "Players",
                        principalColumn: "Id",
                        onDelete: ReferentialAction.Cascade);
                });

            // Serves reads of one player's documents in a range of versions, such as those above a
            // known one. It isn't unique, so documents changed together may share a version.
            migrationBuilder.CreateIndex(
                name: "IX_Documents_Owner_Version",
                table: "Documents",
                columns: new[] { "Owner", "Version" });

            // Deleting a file makes SQLite look for issues with its hash. The key of "Issues"
            // begins with the owner and can't help there, so without this index the whole table
            // would be searched.
            migrationBuilder.CreateIndex(
                name: "IX_Issues_Hash",
                table: "Issues",
                column: "Hash");

            // With the address first and the time second, the mails to one address since a given
            // moment are a single stretch of the index.
            migrationBuilder.CreateIndex(
                name: "IX_Mails_Address_Sent",
                table: "Mails",
                columns: new[] { "Address", "Sent" });

            // The key is the claim's number, so both finding a player's claims and deleting them
            // with the player rely on this index.
            migrationBuilder.CreateIndex(
                name: "IX_PlayerClaims_UserId",
                table: "PlayerClaims",
                column: "UserId");

            // The key begins with the provider, so a search by player needs its own index.
            // "PlayerTokens" has none because its key already begins with the player.
            migrationBuilder.CreateIndex(
                name: "IX_PlayerLogins_UserId",
                table: "PlayerLogins",
                column: "UserId");

            // Speeds up the search by e-mail address but doesn't make it unique: the database
            // accepts two players with the same address here.
            migrationBuilder.CreateIndex(
                name: "EmailIndex",
                table: "Players",
                column: "NormalizedEmail");

            // A code leads to one player at most. SQLite counts nulls as different from each
            // other, so any number of players can be without a code.
            migrationBuilder.CreateIndex(
                name: "IX_Players_BrowserCode",
                table: "Players",
                column: "BrowserCode",
                unique: true);

            // Prevents two accounts whose user names are the same after normalization, even if two
            // registrations run at the same moment and both passed an earlier check.
            migrationBuilder.CreateIndex(
                name: "UserNameIndex",
                table: "Players",
                column: "NormalizedUserName",
                unique: true);
        }

        /// <inheritdoc />
        protected override void Down(MigrationBuilder migrationBuilder)
        {
            // Tables that refer to others are dropped before those they refer to. The indexes
            // disappear with their tables.
            migrationBuilder.DropTable(
                name: "DataProtectionKeys");

            migrationBuilder.DropTable(
                name: "Documents");

            migrationBuilder.DropTable(
                name: "Issues");

            migrationBuilder.DropTable(
                name: "Mails");

            migrationBuilder.DropTable(
                name: "PlayerClaims");

            migrationBuilder.DropTable(
                name: "PlayerLogins");

            migrationBuilder.DropTable(
                name: "PlayerTokens");

            // Comes after "Issues": with foreign keys on, SQLite first deletes the rows of a
            // dropped table, and issues still in use would block that.
            migrationBuilder.DropTable(
                name: "Files");

            // Has to stay last, as five of the tables above refer to it.
            migrationBuilder.DropTable(
                name: "Players");
        }
    }
}
