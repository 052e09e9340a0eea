import type { AiTemplate, AiTemplateField } from '@/wecom-tools/records/ai-text'

/** The employee's answers to the questions of a template, by the title of the question. */
type Answers = Record<string, string>

interface Template extends Omit<AiTemplate, 'id' | 'template'> {
  typeName: string
  fields: AiTemplateField[]
  /** The texts for a template. Each request with the same template returns the next one. */
  versions: ((answers: Answers) => string)[]
}

const createTextField = (name: string, length = 30, required = true): AiTemplateField => ({ name, length, required: required ? 'Y' : 'N' })
const createRadioField = (name: string, value: string[], required = true): AiTemplateField => ({
  name,
  type: 'radio',
  value,
  required: required ? 'Y' : 'N',
})
const createCheckboxField = (name: string, value: string[]): AiTemplateField => ({ name, type: 'checkbox', value, required: 'N' })

const tone = createRadioField('语气', ['亲切', '专业', '活泼'], false)
const benefits = createCheckboxField('突出卖点', ['补水', '舒缓泛红', '提亮肤色', '放松解压'])
const project = createTextField('项目名称')
const answerOr = (answers: Answers, title: string, otherwise: string) => answers[title] || otherwise

const createPlatformTemplate = (
  type: string,
  typeName: string,
  fields: AiTemplateField[],
  ...versions: Template['versions']
): Template => ({ type, typeName, module: 'PLATFORM', fields, versions })
const createSceneTemplate = (type: string, typeName: string, fields: AiTemplateField[], ...versions: Template['versions']): Template => ({
  type,
  typeName,
  module: 'SCENE',
  fields,
  versions,
})

const templates: Template[] = [
  createPlatformTemplate(
    'RECOMMEND',
    '种草文案',
    [project, benefits, tone],
    answers =>
      `换季脸干到起皮的姐妹看过来！\n\n朋友推荐我试了${answerOr(answers, '项目名称', '补水护理')}，一小时躺着就做完了。最喜欢的是${answerOr(answers, '突出卖点', '补水')}，做完当天上妆特别服帖，第二天起来脸还是软软的。\n\n美容师手法很轻，全程会问力度，不推销。周末人多，记得提前两天约。\n\n#护肤日常 #换季护肤 #美容院真实体验`,
    answers =>
      `上班族的快乐，就是下班后去做一次${answerOr(answers, '项目名称', '补水护理')}。\n\n我是混干皮，最近空调房待久了两颊发紧。做完最明显的变化是${answerOr(answers, '突出卖点', '补水')}，同事都问我是不是换了粉底。\n\n店里安静，有热姜茶，一个人去也很自在。\n\n#下班后的仪式感 #混干皮`,
  ),
  createPlatformTemplate(
    'DYHOT',
    '爆款文案',
    [project, createTextField('活动内容', 50, false)],
    answers =>
      `别再乱敷面膜了！脸干，先看这三点。\n一、洗脸水温别超过三十五度；\n二、三分钟内上保湿；\n三、每两周做一次${answerOr(answers, '项目名称', '深层补水护理')}。\n${answerOr(answers, '活动内容', '本周到店可以免费测一次皮肤水分')}，评论区留“补水”，我把时间表发给您。`,
  ),
  createPlatformTemplate(
    'DYORAL',
    '口播文案',
    [project, createRadioField('时长', ['15秒', '30秒', '60秒'])],
    answers =>
      `大家好，我是您身边的美容师。很多顾客问我，${answerOr(answers, '项目名称', '小气泡清洁')}多久做一次合适？我的建议是一个月一次，皮肤薄的先不做。想知道自己的皮肤适不适合，点开主页预约，我帮您看。`,
  ),
  createPlatformTemplate(
    'BEAUTIFY',
    '文案美化',
    [createTextField('需要美化的文案', 200), tone],
    answers =>
      `${answerOr(answers, '需要美化的文案', '欢迎到店体验')}\n\n忙了一整天，给自己留一个小时吧。灯光调暗，热毛巾敷上，剩下的交给我们。`,
  ),
  createPlatformTemplate(
    'MARKETING',
    '营销文案',
    [createTextField('活动主题'), createTextField('优惠内容', 50), createRadioField('活动时间', ['本周', '本月', '节假日期间'])],
    answers =>
      `【${answerOr(answers, '活动主题', '年末焕肤季')}】\n${answerOr(answers, '活动时间', '本月')}到店，${answerOr(answers, '优惠内容', '补水护理第二次半价')}。每天限十个名额，预约后为您保留十五分钟。\n预约方式：回复您方便的日期和时间，我们马上安排。`,
  ),
  createPlatformTemplate(
    'CIRCLE',
    '朋友圈营销文案',
    [project, benefits],
    answers =>
      `今天给一位老顾客做了${answerOr(answers, '项目名称', '肩颈舒缓')}，她最满意的是${answerOr(answers, '突出卖点', '放松解压')}，走之前就约好了下一次。\n天冷了，空调房里待久了记得多喝温水。这周末还有三个空位，需要的私信我。`,
  ),
  createPlatformTemplate(
    'MTASSESS',
    '美团评价文案',
    [project, createRadioField('顾客感受', ['非常满意', '满意', '有待改进'])],
    answers =>
      `第二次来做${answerOr(answers, '项目名称', '补水护理')}了，环境干净，床单是一客一换。美容师手法稳，会先问皮肤最近的情况再开始，做完还发了护理后的注意事项。`,
  ),

  createSceneTemplate(
    'ACTIVATE',
    '激活沉睡顾客',
    [
      createTextField('顾客称呼', 10),
      createRadioField('多久未到店', ['一个月', '三个月', '半年以上']),
      createTextField('到店礼', 30, false),
    ],
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好，好久没见到您了，最近皮肤还好吗？\n上次护理到现在已经${answerOr(answers, '多久未到店', '三个月')}了，换季容易干，建议安排一次基础补水。${answerOr(answers, '到店礼', '这周到店，我给您留了一次眼部护理')}。\n您看周四下午还是周六上午方便？我先帮您把位置留出来。`,
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好呀，整理档案时看到您的护理记录，想起您说过最喜欢靠窗的那张床。\n${answerOr(answers, '多久未到店', '三个月')}没来了，店里新换了更柔软的毛巾，精油也添了您喜欢的薰衣草。${answerOr(answers, '到店礼', '到店就送一次手部护理')}。\n想哪天过来放松一下？告诉我时间就好。`,
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好，天气转凉，记得多喝温水、少用热水洗脸。\n您卡里还有没用完的护理，${answerOr(answers, '到店礼', '本月来做还可以加做一次肩颈舒缓')}。需要我帮您约这周末吗？`,
  ),
  createSceneTemplate(
    'FOLLOW',
    '项目回访',
    [createTextField('顾客称呼', 10), project, createRadioField('护理后第几天', ['第一天', '第三天', '一周后'])],
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好，${answerOr(answers, '项目名称', '补水护理')}做完${answerOr(answers, '护理后第几天', '第三天')}了，皮肤感觉怎么样？这几天请继续做好保湿和防晒，有泛红或者发痒随时拍照给我看。`,
  ),
  createSceneTemplate(
    'BIRTH',
    '生日祝福',
    [createTextField('顾客称呼', 10), createTextField('生日礼', 30, false)],
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}，生日快乐！愿您新的一岁睡得香、皮肤亮、心情好。\n${answerOr(answers, '生日礼', '我们为您准备了一次眼部护理')}，这个月哪天过来都可以。`,
  ),
  createSceneTemplate(
    'RIGHTS',
    '剩余权益低',
    [createTextField('顾客称呼', 10), project, createTextField('剩余次数', 3)],
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好，您的${answerOr(answers, '项目名称', '补水护理')}还剩${answerOr(answers, '剩余次数', '2')}次。按两周一次的节奏，月底前就用完了。皮肤现在状态不错，建议接着做满一个周期，下次到店我给您看看前后对比照。`,
  ),
  createSceneTemplate(
    'ASSESSMENT',
    '服务评价回访',
    [createTextField('顾客称呼', 10), createRadioField('评价结果', ['好评', '中评', '差评'])],
    answers =>
      `${answerOr(answers, '顾客称呼', '您')}好，看到您对上次服务的${answerOr(answers, '评价结果', '评价')}了，谢谢您花时间告诉我们。您提到的地方我已经记在档案里，下次到店由我亲自安排。`,
  ),
  createSceneTemplate(
    'FESTIVAL',
    '节日营销',
    [createRadioField('节日', ['元旦', '春节', '妇女节', '中秋节']), createTextField('活动内容', 50)],
    answers =>
      `${answerOr(answers, '节日', '新年')}快到了，给自己也备一份礼物吧。${answerOr(answers, '活动内容', '节日期间到店送一次手部护理')}。节前一周位置比较紧，想哪天来，提前告诉我就好。`,
  ),
]

export const aiTemplates: AiTemplate[] = templates.map(({ fields, versions: _, ...template }, index) => ({
  id: index + 1,
  ...template,
  template: JSON.stringify(fields),
}))

/**
 * Returns a text that contains the employee's answers, which look like "顾客称呼:林小姐,到店礼:眼部护理". `round` selects one of the template's
 * versions.
 */
export function composeText({ id }: AiTemplate, templateContent: string, round: number) {
  const { versions, fields } = templates[id - 1]
  // Splits only at commas in front of a question's title, because answers can contain commas.
  const answers = templateContent.split(new RegExp(`,(?=(?:${fields.map(({ name }) => name).join('|')}):)`)).map(part => {
    const [title, ...answer] = part.split(':')
    return [title, answer.join(':')]
  })
  return versions[round % versions.length](Object.fromEntries(answers))
}
