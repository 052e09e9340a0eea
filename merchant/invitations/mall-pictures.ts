type Tint = [light: string, main: string, dark: string]
const pink: Tint = ['#fdeef1', '#f3a6b6', '#d9738a']
const green: Tint = ['#edf6f0', '#9ccbb0', '#5c9c7c']
const gold: Tint = ['#fbf3e6', '#e8c68f', '#b98a45']
const blue: Tint = ['#eaf3fb', '#9cc3e6', '#5b8fc0']
const violet: Tint = ['#f3effb', '#c0aee6', '#8a72c2']

/** Shapes of products, centred in a picture 600 units wide. `url(#body)` and `url(#cap)` are the product's colours. */
const forms = {
  bottle: `<rect x="268" y="120" width="64" height="74" rx="14" fill="url(#cap)"/><rect x="250" y="188" width="100" height="34" rx="8" fill="url(#cap)"/>
    <rect x="214" y="216" width="172" height="270" rx="34" fill="url(#body)"/><rect x="234" y="300" width="132" height="112" rx="6" fill="#fff" opacity=".82"/>`,
  pump: `<path d="M240 130h86c20 0 30 10 30 26h-34v-6h-82z" fill="url(#cap)"/><rect x="282" y="146" width="30" height="50" fill="url(#cap)"/>
    <rect x="252" y="190" width="92" height="36" rx="8" fill="url(#cap)"/><rect x="206" y="222" width="186" height="266" rx="30" fill="url(#body)"/>
    <rect x="228" y="296" width="142" height="120" rx="6" fill="#fff" opacity=".82"/>`,
  tube: `<path d="M214 132h172l-18 300H232z" fill="url(#body)"/><rect x="210" y="116" width="180" height="26" rx="4" fill="url(#cap)"/>
    <rect x="238" y="430" width="124" height="58" rx="12" fill="url(#cap)"/><rect x="244" y="210" width="112" height="130" rx="6" fill="#fff" opacity=".82"/>`,
  jar: `<rect x="176" y="262" width="248" height="74" rx="18" fill="url(#cap)"/><path d="M186 332h228v112a44 44 0 0 1-44 44H230a44 44 0 0 1-44-44z" fill="url(#body)"/>
    <rect x="222" y="364" width="156" height="78" rx="6" fill="#fff" opacity=".82"/>`,
  box: `<path d="M170 214l40-48h220l-40 48z" fill="url(#cap)"/><path d="M390 214l40-48v268l-40 54z" fill="url(#cap)" opacity=".8"/>
    <rect x="170" y="214" width="220" height="274" fill="url(#body)"/><rect x="202" y="282" width="156" height="130" rx="6" fill="#fff" opacity=".82"/>`,
  pouch: `<g transform="rotate(-9 300 340)"><rect x="170" y="160" width="210" height="300" rx="12" fill="url(#cap)"/></g>
    <g transform="rotate(5 300 340)"><rect x="206" y="172" width="214" height="306" rx="12" fill="url(#body)"/><path d="M206 204h214" stroke="#fff" stroke-width="3" stroke-dasharray="9 7"/>
    <rect x="238" y="256" width="150" height="130" rx="6" fill="#fff" opacity=".82"/></g>`,
  spa: `<rect x="150" y="408" width="300" height="80" rx="38" fill="#fff"/><rect x="166" y="342" width="268" height="76" rx="36" fill="url(#body)"/>
    <rect x="184" y="282" width="232" height="70" rx="34" fill="#fff"/><path d="M150 446h300M166 380h268M184 318h232" stroke="#000" stroke-opacity=".05" stroke-width="3"/>
    <g transform="translate(300 246)">${[0, 60, 120, 180, 240, 300].map(turn => `<path transform="rotate(${turn})" d="M0 0c-30-26-30-60 0-84 30 24 30 58 0 84z" fill="url(#cap)" opacity=".9"/>`).join('')}<circle r="17" fill="#f7d774"/></g>`,
  present: `<rect x="150" y="268" width="300" height="220" rx="14" fill="url(#body)"/><rect x="132" y="214" width="336" height="70" rx="12" fill="url(#cap)"/>
    <rect x="274" y="214" width="52" height="274" fill="#fff" opacity=".85"/><path d="M300 212c-30-72-130-86-126-30 3 36 78 34 126 30 48 4 123 6 126-30 4-56-96-42-126 30z" fill="#fff" opacity=".92"/>
    <path d="M300 212c-24-44-86-58-86-30 0 20 50 26 86 30 36-4 86-10 86-30 0-28-62-14-86 30z" fill="url(#cap)"/>`,
}

const drawLeaf = (x: number, y: number, turn: number, colour: string) =>
  `<path transform="translate(${x} ${y}) rotate(${turn})" d="M0 0c40-54 112-62 156-40-30 50-98 72-156 40z" fill="${colour}" opacity=".45"/>`

const drawScene = (
  form: keyof typeof forms,
  [light, main, dark]: Tint,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900" viewBox="0 0 600 600">
  <defs><linearGradient id="wall" x2="0" y2="1"><stop stop-color="#fff"/><stop offset="1" stop-color="${light}"/></linearGradient>
  <linearGradient id="body"><stop stop-color="${main}"/><stop offset=".3" stop-color="${light}"/><stop offset="1" stop-color="${main}"/></linearGradient>
  <linearGradient id="cap"><stop stop-color="${dark}"/><stop offset=".35" stop-color="${main}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>
  <rect width="600" height="600" fill="url(#wall)"/><circle cx="300" cy="290" r="226" fill="${main}" opacity=".2"/>
  ${drawLeaf(404, 470, -52, dark)}${drawLeaf(196, 470, -140, dark)}<rect y="470" width="600" height="130" fill="${main}" opacity=".35"/>
  <ellipse cx="300" cy="490" rx="170" ry="20" fill="${dark}" opacity=".35"/>${forms[form]}</svg>`

/** Background of the poster for the mall, with space for the employee and for the code. */
const mallGround = `<svg xmlns="http://www.w3.org/2000/svg" width="1125" height="2013" viewBox="0 0 750 1342">
  <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="#fde3df"/><stop offset=".5" stop-color="#f8c9cd"/><stop offset="1" stop-color="#e9b7cf"/></linearGradient></defs>
  <rect width="750" height="1342" fill="url(#g)"/><circle cx="690" cy="60" r="230" fill="#fff" opacity=".28"/><circle cx="30" cy="1180" r="300" fill="#fff" opacity=".22"/>
  ${drawLeaf(560, 250, -60, '#c9748d')}${drawLeaf(190, 250, -150, '#c9748d')}
  <text x="375" y="118" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="46" font-weight="700" fill="#7d3850">把好状态带回家</text>
  <text x="375" y="168" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="26" fill="#93536a">同款护肤品 · 护理项目 · 会员专享</text>
  <rect x="60" y="292" width="630" height="890" rx="36" fill="#fff" opacity=".94"/>
  <path d="M120 510h510" stroke="#f0d7dc" stroke-width="2"/>
  <text x="375" y="590" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="34" font-weight="600" fill="#7d3850">长按识别，逛逛我的小店</text>
  <text x="375" y="640" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="24" fill="#93536a">在线下单，到店自提或使用</text>
  <rect x="187" y="678" width="376" height="376" rx="28" fill="none" stroke="#f3c4cd" stroke-width="4"/>
  <text x="375" y="1122" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="24" fill="#93536a">有问题随时微信问我</text></svg>`

const liveSign = `<g transform="translate(62 60)"><rect width="190" height="60" rx="30" fill="#fff"/><circle cx="34" cy="30" r="9" fill="#e8506a"/>
  <text x="56" y="40" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="28" font-weight="600" fill="#7a3d74">直播预告</text></g>`

/** Frame for the poster of a live stream. The stream's picture is visible through a hole in the frame. */
const liveFrame = `<svg xmlns="http://www.w3.org/2000/svg" width="1125" height="2013" viewBox="0 0 750 1342">
  <defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#8f6fc9"/><stop offset=".6" stop-color="#d98cb3"/><stop offset="1" stop-color="#f6dbe4"/></linearGradient></defs>
  <path fill="url(#g)" fill-rule="evenodd" d="M0 0h750v1342H0zM92 223h566a30 30 0 0 1 30 30v586a30 30 0 0 1-30 30H92a30 30 0 0 1-30-30V253a30 30 0 0 1 30-30z"/>
  ${liveSign}<text x="62" y="180" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="40" font-weight="700" fill="#fff">准时开播，直播间见</text>
  <rect x="24" y="884" width="702" height="434" rx="30" fill="#fff" opacity=".95"/>
  <text x="48" y="1290" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="22" fill="#8a6a95">长按识别右侧的码，预约直播</text></svg>`

const livePlain = `<svg xmlns="http://www.w3.org/2000/svg" width="1125" height="2013" viewBox="0 0 750 1342">
  <defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#8f6fc9"/><stop offset="1" stop-color="#f2b5c8"/></linearGradient></defs>
  <rect width="750" height="1342" fill="url(#g)"/><circle cx="690" cy="90" r="240" fill="#fff" opacity=".12"/><circle cx="40" cy="1240" r="260" fill="#fff" opacity=".14"/>
  ${liveSign}<text x="62" y="190" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="46" font-weight="700" fill="#fff">准时开播，直播间见</text>
  <rect x="46" y="250" width="658" height="1000" rx="36" fill="#fff" opacity=".95"/>
  <text x="375" y="1222" text-anchor="middle" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" font-size="24" fill="#8a6a95">长按识别，预约直播</text></svg>`

const pictures: [path: RegExp, draw: () => string][] = [
  [/item\/P101/, () => drawScene('pouch', blue)],
  [/item\/P102/, () => drawScene('bottle', gold)],
  [/item\/P103/, () => drawScene('tube', green)],
  [/item\/P104/, () => drawScene('tube', gold)],
  [/item\/P105/, () => drawScene('jar', violet)],
  [/item\/P106/, () => drawScene('pump', pink)],
  [/item\/P107/, () => drawScene('box', green)],
  [/item\/P108/, () => drawScene('box', pink)],
  [/item\/S/, () => drawScene('spa', pink)],
  [/gift\/welcome/, () => drawScene('spa', blue)],
  [/gift\/friends/, () => drawScene('present', violet)],
  [/gift\/|gift_img/, () => drawScene('present', pink)],
  [/mall\/live\//, () => drawScene('bottle', violet)],
  [/share_mall/, () => mallGround],
  [/live_share_bg1/, () => liveFrame],
  [/live_share_bg2/, () => livePlain],
]

export const drawMallPicture = (path: string) => pictures.find(([pattern]) => pattern.test(path))?.[1]()
