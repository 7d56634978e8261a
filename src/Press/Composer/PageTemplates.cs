namespace Gridwise.Press.Composer;

/// <summary>The page layouts in use.</summary>
public static class PageTemplates
{
    /// <summary>The layouts for monthly issues, with 10 to 12 puzzles and the daily snippet.</summary>
    public static IReadOnlyList<PageTemplate> Daily { get; } =
        PageTemplate.ReadAll(
            """
            ABBC ABB
            DBBE CBB
            FGHI DEF
            **JJ GHI
                 J**

            ABBC ABB
            DBBE CBB
            FG** DEF
            HIIJ **G
                 HIJ

            ABCD **A
            EFGG BCD
            **GG EFH
            HIIJ GGI
                 GGJ

            **AB ABC
            CDEF DGG
            GGHI EGG
            GGJI FHI
                 **J

            AABC **B
            AA** CDE
            DEFG FGH
            HEIJ IAA
                 JAA

            AABC B**
            AADC CDE
            EFGH FGH
            I**J AAI
                 AAJ

            ABCC CKK
            DECC CAB
            FGHI **D
            J**K EFG
                 HIJ

            ABCD ABI
            **EF **I
            GHII CEF
            JKII GDD
                 HJK

            A**B ABC
            CDEF D**
            GGHI IIE
            GGJK FHG
                 JKG

            AB** ABC
            CDEF EFG
            GHHI **I
            JHHK HDD
                 HJK

            ABCD **A
            EFGG BCD
            HIJK EFK
            **LK GHK
                 IJL

            ABCD ++A
            EFGG BCD
            ++HI EFG
            JK** HIJ
                 K**

            **AB A**
            CCDE BCC
            FGHH DEF
            I++J GHI
                 J++
            """
        );

    /// <summary>The layouts for special issues, with 10 puzzles and no snippet.</summary>
    public static IReadOnlyList<PageTemplate> Special { get; } =
        PageTemplate.ReadAll(
            """
            ABCD ABG
            EFGG CEG
            HHGG DDF
            HHIJ IHH
                 JHH

            AABC BII
            AADE CDE
            FGHH FGA
            IJHH HHA
                 HHJ

            ABBC ACD
            DBBE BBE
            FGHH BBH
            IJHH FGH
                 JII

            ABBC ACG
            DBBE DEG
            FGGH FBB
            IGGJ HBB
                 JJI
            """
        );

    /// <summary>The layouts for new players, with 7 puzzles on large tiles.</summary>
    public static IReadOnlyList<PageTemplate> Introduction { get; } =
        PageTemplate.ReadAll(
            """
            AABC CCB
            AADE DAA
            FFGG EAA
            FFGG GFF
                 GFF

            AABC FFB
            AADD CEE
            EEDD DEE
            EEFG DAA
                 GAA
            """
        );
}
