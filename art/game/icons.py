"""Icons: one object each, flat, two or three tones, readable at 46 pixels."""
from pieces import *

pictures = {}


def add(name, body, outline=7):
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
add('hammer', '<path d="M58 56 72 70 32 114Q20 120 14 110 12 104 18 98Z" fill="#E0A05E"/>'
    '<path d="M44 40 70 14Q90 10 104 24L98 32 114 48 98 66 82 50 74 58Z" fill="#B9C6D8"/>')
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
add('gift', '<rect x="18" y="54" width="92" height="62" rx="8" fill="#FF7FA5"/>'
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
