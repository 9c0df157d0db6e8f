"""Icons. Each shows one object in two or three flat colours, and must be recognisable at 46 pixels."""
from pieces import *

pictures = {}
# All icons as shapes, to use them in other drawings.
shapes = {}


def part(name, body):
    """Adds a shape that only other drawings use, and that has no picture of its own."""
    shapes[name] = body


def add(name, body, outline=7):
    shapes[name] = body
    pictures['icons/' + name] = icon(body, outline)


add('coin', '<circle cx="64" cy="64" r="54" fill="#FFC531"/>'
    f'<path d="M14 64a50 50 0 0 0 100 0 52 52 0 0 1-100 0Z" fill="#E8960C" {SOLID}/>'
    '<circle cx="64" cy="60" r="36" fill="#FFDD6B" stroke="#E8960C" stroke-width="5"/>'
    '<path d="M64 36l7.3 15.4 16.9 2.2-12.4 11.7 3.1 16.7L64 73.8 49.1 82l3.1-16.7-12.4-11.7 16.9-2.2Z" fill="#fff" stroke="#E8960C" stroke-width="4"/>')
add('gem', '<path d="M34 18H94L118 50 64 114 10 50Z" fill="#B05CF2"/>'
    f'<path d="M34 21 14 50H40Z" fill="#DDA6FF" {SOLID}/>'
    f'<path d="M94 21 114 50H88Z" fill="#9440DB" {SOLID}/>'
    f'<path d="M37 21H91L86 50H42Z" fill="#E9C4FF" {SOLID}/>'
    f'<path d="M42 50H86L64 108Z" fill="#C27BF7" {SOLID}/>'
    f'<path d="M88 50H113L66 107Z" fill="#8632CE" {SOLID}/>'
    '<path d="M34 18H94L118 50 64 114 10 50Z" fill="none"/>')
add('skill', '<path d="M72 8 22 70H56L46 120 106 50H70Z" fill="#37C7F5"/>'
    f'<path d="M68 20 34 63H62L58 92 60 70Z" fill="#B5EEFF" {SOLID}/>')
add('gear', '<path d="M54 10H74L78 26 90 32 106 26 116 44 104 55V69L117 82 107 100 90 96 78 103 74 118H54L50 103 38 96 22 100 12 82 24 69V55L12 44 22 26 38 32 50 26Z" fill="#DCE6F5"/>'
    '<circle cx="64" cy="64" r="18" fill="#6D83AB"/>')
add('ball', '<circle cx="64" cy="64" r="54" fill="#FFFDF6"/>'
    '<path d="M30 24Q58 64 30 104M98 24Q70 64 98 104" fill="none" stroke="#F0503C" stroke-width="6"/>'
    '<path d="M34 44l14-8M38 60l15-3M38 72l14 5M34 88l12 8M94 44l-14-8M90 60l-15-3M90 72l-14 5M94 88l-12 8" fill="none" stroke="#F0503C" stroke-width="5"/>')
add('cap', '<path d="M18 76C14 36 42 18 64 18S108 34 106 74Z" fill="#F0503C"/>'
    f'<path d="M24 72C22 44 38 28 54 25 44 40 42 58 44 74Z" fill="#FF8570" {SOLID}/>'
    f'<path d="M16 76C50 64 90 66 122 84 124 98 108 98 92 92 66 84 40 86 20 92 12 92 10 80 16 76Z" fill="{NAVY}"/>'
    '<circle cx="64" cy="16" r="7" fill="#fff"/>'
    f'<path d="M70 44l4.500 9 10 1.300-7.300 7 1.800 9.800-9-4.800-9 4.800 1.800-9.800-7.300-7 10-1.300Z" fill="#fff" {SOLID}/>')
add('build', '<path d="M14 112V62L64 28 114 62V112Z" fill="#FFF6E3"/>'
    '<path d="M6 62 64 20 122 62 112 76 64 42 16 76Z" fill="#F0503C"/>'
    '<rect x="48" y="72" width="32" height="40" rx="4" fill="#2F80ED"/>')
add('trophy', f'<path d="M34 24H10Q10 62 42 64M94 24H118Q118 62 86 64" fill="none" stroke="{NAVY}" stroke-width="20"/>'
    '<path d="M34 24H12Q12 60 42 64M94 24H116Q116 60 86 64" fill="none" stroke="#FFC531" stroke-width="8"/>'
    '<path d="M32 12H96V46Q94 78 64 82 34 78 32 46Z" fill="#FFC531"/>'
    f'<path d="M40 16H54V70Q42 62 40 46Z" fill="#FFE796" {SOLID}/>'
    '<path d="M56 82H72V98H56Z" fill="#E8960C"/>'
    '<rect x="36" y="98" width="56" height="18" rx="6" fill="#B2733C"/>')
add('map', '<path d="M10 30 46 16 82 30 118 16V98L82 112 46 98 10 112Z" fill="#8EDB6A"/>'
    f'<path d="M46 16 82 30V112L46 98Z" fill="#BDEB93" {SOLID}/>'
    '<path d="M46 16V98M82 30V112" fill="none" stroke-width="5"/>'
    '<path d="M64 20C48 20 38 32 38 45 38 62 64 84 64 84S90 62 90 45C90 32 80 20 64 20Z" fill="#F0503C"/>'
    f'<circle cx="64" cy="45" r="10" fill="#fff" {SOLID}/>')
add('ticket', '<path d="M12 34H116V54A10 10 0 0 0 116 74V94H12V74A10 10 0 0 0 12 54Z" fill="#FFC531" transform="rotate(-12 64 64)"/>'
    '<path d="M84 36V92" stroke="#E8960C" stroke-width="6" stroke-dasharray="8 10" fill="none" transform="rotate(-12 64 64)"/>'
    f'<path d="M48 46l5.500 11 12 1.600-8.800 8.400 2.200 12-10.900-5.900-10.900 5.900 2.200-12-8.800-8.400 12-1.600Z" fill="#fff" {SOLID} transform="rotate(-12 64 64)"/>')
add('film', '<rect x="10" y="26" width="108" height="80" rx="16" fill="#fff"/>'
    f'<rect x="20" y="36" width="88" height="60" rx="9" fill="#7B5BE6" {SOLID}/>'
    f'<path d="M52 48 84 66 52 84Z" fill="#fff" {SOLID}/>')
part('gift', '<rect x="18" y="54" width="92" height="62" rx="8" fill="#FF7FA5"/>'
    '<rect x="10" y="36" width="108" height="26" rx="8" fill="#FF9EBC"/>'
    '<rect x="54" y="36" width="20" height="80" fill="#FFE08A" stroke-width="5"/>'
    '<path d="M64 36C40 36 32 22 42 14S62 20 64 36C66 20 76 6 86 14S88 36 64 36Z" fill="#FFC531"/>')
add('wheel', '<circle cx="64" cy="68" r="50" fill="#fff"/>'
    f'<path d="M64 68V22A46 46 0 0 1 104 45Z" fill="#F0503C" {SOLID}/>'
    f'<path d="M64 68 104 45A46 46 0 0 1 104 91Z" fill="#FFC531" {SOLID}/>'
    f'<path d="M64 68 104 91A46 46 0 0 1 64 114Z" fill="#2F80ED" {SOLID}/>'
    f'<path d="M64 68V114A46 46 0 0 1 24 91Z" fill="#F0503C" {SOLID}/>'
    f'<path d="M64 68 24 91A46 46 0 0 1 24 45Z" fill="#FFC531" {SOLID}/>'
    f'<path d="M64 68 24 45A46 46 0 0 1 64 22Z" fill="#2F80ED" {SOLID}/>'
    '<circle cx="64" cy="68" r="50" fill="none"/><circle cx="64" cy="68" r="12" fill="#fff"/>'
    '<path d="M52 6H76L64 30Z" fill="#fff"/>')
add('seat', '<path d="M34 12H94Q102 12 100 22L94 70H34L28 22Q26 12 34 12Z" fill="#2F80ED"/>'
    f'<path d="M38 20H52L56 64H42Z" fill="#7FB6FF" {SOLID}/>'
    '<rect x="22" y="66" width="84" height="22" rx="9" fill="#1F66C9"/>'
    '<path d="M36 90V114M92 90V114" fill="none" stroke-width="12"/>')
add('roof', '<path d="M26 60V114M102 60V114" fill="none" stroke-width="10"/>'
    '<path d="M20 22H108L122 62H6Z" fill="#F0503C"/>'
    f'<path d="M42 24H64V60H34ZM86 24H104L116 60H94Z" fill="#FFF6E3" {SOLID}/>'
    '<path d="M20 22H108L122 62H6Z" fill="none"/>'
    '<path d="M6 62H35Q35 78 20 78T6 62ZM64 62H93Q93 78 78 78T64 62Z" fill="#F0503C" stroke-width="5"/>'
    '<path d="M35 62H64Q64 78 49 78T35 62ZM93 62H122Q122 78 107 78T93 62Z" fill="#FFF6E3" stroke-width="5"/>')
add('light', '<path d="M64 62V118M44 118H84" fill="none" stroke-width="11"/>'
    '<rect x="14" y="12" width="100" height="54" rx="10" fill="#51617E"/>'
    '<g fill="#FFE796" stroke-width="4"><circle cx="36" cy="28" r="9"/><circle cx="64" cy="28" r="9"/>'
    '<circle cx="92" cy="28" r="9"/><circle cx="36" cy="50" r="9"/><circle cx="64" cy="50" r="9"/>'
    '<circle cx="92" cy="50" r="9"/></g>')
add('flag', '<path d="M28 12V118" fill="none" stroke-width="12"/>'
    '<path d="M28 16Q50 6 72 18T114 18V70Q94 80 72 70T28 68Z" fill="#FFC531"/>'
    f'<path d="M34 22Q50 16 68 24V40Q50 32 34 38Z" fill="#FFE796" {SOLID}/>')
add('board', '<path d="M34 84V118M94 84V118" fill="none" stroke-width="11"/>'
    f'<rect x="8" y="16" width="112" height="72" rx="12" fill="{NAVY}"/>'
    f'<rect x="20" y="28" width="38" height="48" rx="6" fill="#F0503C" {SOLID}/>'
    f'<rect x="70" y="28" width="38" height="48" rx="6" fill="#2F80ED" {SOLID}/>'
    '<path d="M32 40H46V64M80 40H94V52H82V64H96" fill="none" stroke="#fff" stroke-width="6"/>')
add('fan', '<path d="M22 118Q22 82 64 82T106 118Z" fill="#2F80ED"/>'
    '<circle cx="64" cy="54" r="34" fill="#F7C9A0"/>'
    '<path d="M29 50Q30 14 64 14T99 50Q64 36 29 50Z" fill="#F0503C"/>'
    f'<path d="M36 48Q64 36 100 50 106 60 92 60 64 50 38 56Z" fill="{NAVY}" stroke-width="4"/>'
    f'<circle cx="52" cy="66" r="5" fill="{NAVY}" {SOLID}/>'
    f'<circle cx="76" cy="66" r="5" fill="{NAVY}" {SOLID}/>'
    '<path d="M56 76Q64 82 72 76" fill="none" stroke-width="4"/>')
add('cross', '<path d="M34 34 94 94M94 34 34 94" fill="none" stroke="#fff" stroke-width="22"/>')
add('plus', '<path d="M64 30V98M30 64H98" fill="none" stroke="#fff" stroke-width="22"/>')
add('lock', '<path d="M40 58V40a24 24 0 0 1 48 0V58" fill="none" stroke-width="22"/>'
    '<path d="M40 58V40a24 24 0 0 1 48 0V58" fill="none" stroke="#B9C6D8" stroke-width="9"/>'
    '<rect x="24" y="54" width="80" height="60" rx="14" fill="#FFC531"/>'
    '<path d="M64 76V92" stroke-width="12"/>')
add('check', '<path d="M28 66 54 92 102 38" fill="none" stroke-width="34"/>'
    '<path d="M28 66 54 92 102 38" fill="none" stroke="#fff" stroke-width="18"/>')


# ---- Symbols on buttons, white like the buttons' texts.

def sign(name, path, width=20):
    """Adds an icon that is a thick white line with a navy outline."""
    add(name, f'<path d="{path}" fill="none" stroke-width="{width + 14}"/><path d="{path}" fill="none" stroke="#fff" stroke-width="{width}"/>')


sign('arrow_left', 'M78 30 44 64 78 98')
sign('arrow_right', 'M50 30 84 64 50 98')
sign('back', 'M58 28 26 60 58 92M28 60H74Q102 60 102 84V98', 16)
add('info', '<circle cx="64" cy="64" r="52" fill="#2F80ED"/><path d="M64 60V92" stroke="#fff" stroke-width="15"/><circle cx="64" cy="36" r="9" fill="#fff" stroke="none"/>')
add('warning', '<path d="M64 14Q70 14 74 21L116 96Q120 110 106 112H22Q8 110 12 96L54 21Q58 14 64 14Z" fill="#FFC531"/><path d="M64 46V72" stroke-width="14"/><circle cx="64" cy="93" r="8" fill="#22375C" stroke="none"/>')

# ---- Settings.

add('sound', '<path d="M14 46H36L64 22V106L36 82H14Z" fill="#fff"/><path d="M80 46Q92 64 80 82M96 32Q118 64 96 96" fill="none" stroke-width="10"/>')
add('vibration', '<rect x="40" y="14" width="48" height="100" rx="12" fill="#fff"/><rect x="49" y="28" width="30" height="62" rx="4" fill="#7FB6FF" stroke="none"/><path d="M24 44V84M10 54V74M104 44V84M118 54V74" fill="none"/>')
part('chat', '<path d="M30 18H98Q116 18 116 36V72Q116 90 98 90H62L36 112 40 90H30Q12 90 12 72V36Q12 18 30 18Z" fill="#8C63E6"/><g fill="#fff" stroke="none"><circle cx="40" cy="54" r="8"/><circle cx="64" cy="54" r="8"/><circle cx="88" cy="54" r="8"/></g>')
part('heart', '<path d="M64 112Q8 74 14 42 20 16 42 16 58 18 64 34 70 18 86 16 108 16 114 42 120 74 64 112Z" fill="#F0503C"/><path d="M26 46Q28 28 42 28" fill="none" stroke="#FF9C8C" stroke-width="8"/>')
part('cloud', '<path d="M34 100Q8 98 10 74 14 54 34 54 40 26 66 26 92 28 96 52 118 54 118 76 116 98 94 100Z" fill="#fff"/><path d="M64 92V62M50 74 64 58 78 74" fill="none" stroke="#2F80ED" stroke-width="10"/>')

# ---- Objects and actions.

STAR = 'M64 12 80 46 117 51 90 77 97 114 64 96 31 114 38 77 11 51 48 46Z'
add('star', f'<path d="{STAR}" fill="#FFC531"/><path d="M62 24 50 50 26 54 42 56 54 54Z" fill="#FFE796" stroke="none"/>')
# White, so that the game can tint it, such as the stars around a team member who uses a power-up.
add('star_white', f'<path d="{STAR}" fill="#fff"/>')
add('star_empty', f'<path d="{STAR}" fill="#C3CCDD" stroke="#8795B2"/>')
add('clock', '<circle cx="64" cy="68" r="48" fill="#fff"/><path d="M64 40V68L82 80" fill="none" stroke-width="9"/><path d="M50 10H78M64 12V20" fill="none" stroke-width="10"/>')
part('crown', '<path d="M14 40 40 62 64 22 88 62 114 40 104 102H24Z" fill="#FFC531"/><path d="M24 84H104" fill="none" stroke="#E8960C" stroke-width="8"/><circle cx="64" cy="20" r="9" fill="#F0503C"/><circle cx="13" cy="38" r="8" fill="#2F80ED"/><circle cx="115" cy="38" r="8" fill="#2F80ED"/>')
add('hand', '<path d="M44 66V22Q44 10 54 10T64 22V52Q76 46 80 56 92 50 96 62 110 58 112 72V86Q110 118 80 118H68Q50 116 40 98L22 72Q18 60 28 58 36 58 44 70Z" fill="#fff"/><path d="M64 52V68M80 57V70M96 63V74" fill="none" stroke-width="5"/>')
add('bat', '<path d="M16 112 22 94 78 26Q96 4 112 16 124 32 102 50L34 106Z" fill="#E8B06A"/><path d="M84 32Q96 18 106 24" fill="none" stroke="#FFDDA6" stroke-width="7"/><path d="M26 90 38 102" fill="none" stroke="#F0503C" stroke-width="8"/><circle cx="18" cy="110" r="9" fill="#B2733C"/>')
part('glove', '<path d="M76 30 108 28 100 62 76 64Z" fill="#E0A05E"/><path d="M84 30V60M94 30V60M76 42H104M76 52H102" fill="none" stroke-width="4"/>'
    '<path d="M20 76Q8 46 18 40 28 36 33 48 28 22 40 18 52 16 54 34 54 12 66 12 78 14 78 32V58Q90 62 96 52L100 34Q104 24 113 28 122 34 117 52 114 66 110 78 104 116 66 118 30 114 20 76Z" fill="#B8703A"/>'
    '<path d="M33 48 38 62M54 34 56 56" fill="none" stroke-width="5"/><path d="M44 92Q62 104 84 88" fill="none" stroke="#E0A05E" stroke-width="6"/>')
part('shoe', '<path d="M14 34Q30 44 46 32L74 62Q112 66 116 90V98H14Z" fill="#F0503C"/><path d="M10 96H118V102Q118 112 108 112H18Q10 112 10 104Z" fill="#fff"/><path d="M52 54 64 44M64 66 76 56" fill="none" stroke="#fff" stroke-width="7"/><path d="M22 62Q28 78 44 80" fill="none" stroke="#FF9C8C" stroke-width="8"/>')
add('shirt', '<path d="M44 14Q64 30 84 14L118 34 106 62 94 56V114H34V56L22 62 10 34Z" fill="#2F80ED"/><path d="M44 14Q64 38 84 14M64 30V112" fill="none" stroke="#fff" stroke-width="6"/>')
add('coins', ''.join(f'<path d="M{x} {y}v10a25 11 0 0 0 50 0v-10Z" fill="#E8960C"/><ellipse cx="{x + 25}" cy="{y}" rx="25" ry="11" fill="#FFDD6B"/>' for x, y in ((10, 88), (10, 70), (10, 52), (68, 88), (68, 70), (39, 100))))
part('money_bag', '<path d="M48 36Q8 70 16 96 22 118 64 118T112 96Q120 70 80 36Z" fill="#7ADE90"/><path d="M44 12Q54 20 64 12 74 20 84 12L80 36H48Z" fill="#7ADE90"/><path d="M44 38H84" stroke="#E0A05E" stroke-width="9"/><path d="M26 84Q28 66 44 54" fill="none" stroke="#C8F5D2" stroke-width="8"/><circle cx="64" cy="82" r="20" fill="#FFC531" stroke-width="6"/><path d="M64 71l3.500 7 7.700 1.100-5.600 5.400 1.300 7.600-6.900-3.600-6.900 3.600 1.300-7.600-5.600-5.400 7.700-1.100Z" fill="#fff" stroke="none"/>')

# The icon of the game's window: a ball on mown grass.
pictures['application'] = svg(128, 128, f'<clipPath id="tile"><rect x="8" y="8" width="112" height="112" rx="26"/></clipPath>'
    f'<rect x="2" y="2" width="124" height="124" rx="32" fill="{NAVY}"/><g clip-path="url(#tile)"><rect width="128" height="128" fill="#8ED95F"/>'
    '<path d="M-20 60 60-20h28L-20 88ZM0 128 128 0v30L30 128ZM74 128 128 74v28l-26 26Z" fill="#7CCB50"/></g>'
    f'<g transform="translate(18 18) scale(.72)" stroke="{NAVY}" stroke-width="7" stroke-linejoin="round">{shapes["ball"]}</g>', 2)
