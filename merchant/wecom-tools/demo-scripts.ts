/*
 * Fills a salon's library with demo scripts, materials and coupon activities. Small functions
 * build the parts of a message, and scripts and materials use the same parts. The coupon
 * activities are added first, because the parts that offer a coupon contain the id of a stored
 * activity. Scripts and materials refer to their group by its number, so each group is pushed
 * together with its rows. `fillLibrary` works on the result and therefore has to run after the
 * demo step.
 */
import type { ScriptContent, ScriptPart, ScriptPartKind } from '@/wecom-tools/records/script'
import type { DemoStep } from '../demo/step'
import { mallItems } from '../config/mall'
import { day, midnight } from '../salon/time'
import { scriptsOf } from './scripts'

const text = (content: string): ScriptPart => ({ msgType: 'text', content })
const picture = (name: string, path: string): ScriptPart => ({ msgType: 'image', name, imgUrl: path, mediaid: path })
const page = (title: string, link: string, desc = '', imgUrl = ''): ScriptPart => ({
  msgType: 'news',
  subMsgType: 'miniprogram',
  title,
  desc,
  link,
  imgUrl,
})
const link = (title: string, desc: string, address: string, subMsgType: 'MALL' | 'OTHER' = 'OTHER'): ScriptPart => ({
  msgType: 'news',
  subMsgType,
  title,
  desc,
  link: address,
  imgUrl: '',
})
/**
 * The content is a list even for a single product. `index` has to exist in `mallItems`.
 */
const product = (index: number): ScriptPart => ({ msgType: 'MALL_ITEM', content: [mallItems[index]!.id] })

const serumPicture = picture('舒缓修护精华.jpg', 'site/wechat/serum.svg')
const thanksPicture = picture('感谢卡.jpg', 'site/wechat/thanks.svg')
const booking = page('在线预约', '/pagesA/reservation/index.html', '选好门店和时间，到店不用等')

/**
 * Maps the name of each group to its scripts, and the title of each script to its parts in the
 * order of sending. It is a function because the texts contain the merchant's name, and because
 * `coupon` only works once the salon's activities are stored. `coupon` is called while the library
 * is built, not later.
 */
const createLibrary = (merchant: string, coupon: (index: number) => ScriptPart): Record<string, Record<string, ScriptPart[]>> => ({
  新客欢迎: {
    加好友后第一句: [text(`您好，我是${merchant}的美容师，很高兴认识您。以后护肤上的问题随时问我，预约也可以直接在这里告诉我。`)],
    新客到店礼: [
      text('欢迎您第一次到店！我为您准备了一份新客礼，领取后到店出示就能用。想先做哪个项目，可以看看图片里的介绍。'),
      picture('新客项目介绍.jpg', 'site/wechat/flowers.svg'),
      coupon(0),
    ],
    怎么预约: [text('您可以点开下面的小程序选时间，也可以直接告诉我哪天方便，我帮您安排。'), booking],
  },
  护理后关怀: {
    补水护理后三天: [text('补水护理做完三天了，皮肤还干吗？这几天洗脸水别太热，早晚各涂一次保湿乳。有泛红或者发痒，拍张照片给我看看。')],
    光子护理注意事项: [
      text(
        '光子嫩肤后一周内请注意：\n1. 不去角质、不蒸桑拿；\n2. 出门涂防晒、戴帽子；\n3. 晚上敷医用敷料，连续三天；\n4. 有结痂请自然脱落，不要用手抠。\n按这几点做，恢复会很快。',
      ),
      product(3),
    ],
    居家护理推荐: [text('结合您上次的皮肤检测，这两款比较适合您在家用，早晚各一次就好。'), serumPicture, product(1), product(4)],
  },
  活动通知: {
    会员焕肤季: [
      text('会员焕肤季开始了！本月到店做任意面部护理，都可以领一张优惠券，下次直接抵扣。名额有限，我先帮您留一份？'),
      coupon(0),
      link('会员焕肤季活动说明', '活动时间、参与门店和常见问题', 'https://example.com/skin'),
    ],
    面膜拼团: [text('您常用的补水面膜今天可以拼团，两位就成团，比单买便宜不少。'), product(0)],
    身体乳特惠: [text('换季身上干痒的话，可以试试这款身体乳，洗完澡涂一层就好。'), product(5), product(2)],
  },
  生日与节日: {
    生日祝福: [text('生日快乐！愿您新的一岁睡得香、皮肤亮、心情好。这个月哪天过来，都为您备了一份小礼物。'), thanksPicture],
    冬至问候: [text('冬至到了，记得吃碗热饺子。天冷手脚容易凉，下次到店给您加做一次足部药浴。')],
  },
  唤醒老客: {
    三个月未到店: [text('好久没见到您了，最近皮肤还好吗？您卡里还有没用完的护理，到期前我帮您安排一次吧。'), coupon(1), booking],
    疗程快到期: [text('您的疗程还有一个月到期，剩余次数我帮您看过了，两周做一次刚好做完。这周四下午和周六上午有空位，您看哪天方便？')],
  },
})

export const addDemoScripts: DemoStep = (salon, _random, now) => {
  const { groups, scripts, materials, couponActivities } = scriptsOf(salon)

  // Start and end are days relative to `now`. The third activity is already over, as it ran from
  // 60 to 40 days ago. The last one has no dates: `undefined` passes through `&&` below. An end
  // covers its whole day, up to the last millisecond before the next midnight.
  const activities = (
    [
      ['新客立减50元', -20, 40, 'NORMAL'],
      ['老客回店礼包', -30, 10, 'DISABLED'],
      ['双十一囤货券', -60, -40, 'NORMAL'],
      ['会员日每月8日', undefined, undefined, 'NORMAL'],
    ] as const
  ).map(([name, from, until, status]) =>
    couponActivities.add({
      name,
      status,
      startTime: from && midnight(now, from),
      endTime: until && midnight(now, until) + day - 1,
    }),
  )
  // `index` is the position in the list above, so a new activity belongs at its end. Otherwise the
  // coupons in the library change.
  const coupon = (index: number): ScriptPart => ({ msgType: 'COUPON_ACTIVITY', content: [activities[index]!.id] })

  Object.entries(createLibrary(salon.name, coupon)).forEach(([name, texts], index) => {
    // The groups are numbered in the order in which the library lists them, from S1 for 新客欢迎 to S5
    // for 唤醒老客.
    const no = `S${index + 1}`
    groups.push({ kind: 'script', no, name })
    for (const [title, ext] of Object.entries(texts)) scripts.add({ title, groupNo: no, isNotifyUser: 'N', ext })
  })

  /** Adds a group of materials, which employees attach to messages. */
  function addMaterialGroup(kind: ScriptPartKind, name: string, contents: (ScriptContent & { msgType?: string })[]) {
    // Counts the groups of the same kind that exist so far: the first group of pictures becomes
    // "image-1", the second "image-2". The number stays unique only while no group is removed.
    const no = `${kind}-${groups.filter(group => group.kind === kind).length + 1}`
    groups.push({ kind, no, name })
    // The type moves from the part to the material itself, because the endpoint for materials
    // filters by it. The rest of the part becomes `ext`.
    for (const { msgType: _, ...ext } of contents) materials.add({ msgType: kind, groupNo: no, ext })
  }
  addMaterialGroup('COUPON_ACTIVITY', '拉新', [coupon(0), coupon(3)])
  addMaterialGroup('COUPON_ACTIVITY', '回店', [coupon(1), coupon(2)])
  addMaterialGroup('MALL_ITEM', '面部', [0, 1, 2, 3, 4].map(product))
  addMaterialGroup('MALL_ITEM', '身体', [product(5)])
  addMaterialGroup('image', '门店环境', [picture('护理房.jpg', 'site/wechat/sea.svg'), picture('休息区.jpg', 'site/wechat/flowers.svg')])
  addMaterialGroup('image', '海报', [thanksPicture, serumPicture])
  addMaterialGroup('news', '常用链接', [
    booking,
    link('会员商城', '居家护理产品，门店自提或快递到家', 'https://example.com/mall', 'MALL'),
    link('护理后注意事项', '', 'https://example.com/care'),
  ])
}

/** Adds copies of the scripts until the library contains `count`, to test the app with a large library. */
export function fillLibrary(salon: Parameters<DemoStep>[0], count: number) {
  const { scripts } = scriptsOf(salon)
  // Copied before the loop, so that only the original scripts serve as samples and no title gets
  // two numbers.
  const samples = [...scripts.values()]
  for (let index = scripts.size; index < count; index++) {
    // Repeats the samples in turn. With 13 scripts and a `count` of 15, the first two scripts are
    // copied with the numbers 14 and 15. An empty library has no sample, so the step fails if
    // `count` is above zero.
    const { title, ...sample } = samples[index % samples.length]!
    scripts.add({ ...sample, title: `${title}（${index + 1}）` })
  }
}
