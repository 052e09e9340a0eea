import type { AiTemplate, AiTemplateField } from '@/wecom-tools/records/ai-text'

/** Employee's answers to the questions of a template, by the title of the question. */
type Answers = Record<string, string>

interface Template extends Omit<AiTemplate, 'id' | 'template'> {
  typeName: string
  fields: AiTemplateField[]
  /** Functions that write different texts for a template. Each request with the same template uses the next one. */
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

/**
 * Returns the text that `write` creates from the employee's answer, or an empty text without an answer. Texts contain no offers,
 * appointments or experiences that the employee hasn't entered, because they are sent to customers.
 */
const withAnswer = (answers: Answers, title: string, write: (answer: string) => string) => (answers[title] ? write(answers[title]) : '')
const addressOf = (answers: Answers) => answers['顾客称呼'] || '您'

const createPostTemplate = (type: string, typeName: string, fields: AiTemplateField[], ...versions: Template['versions']): Template => ({
  type,
  typeName,
  module: 'PLATFORM',
  fields,
  versions,
})
const createMessageTemplate = (type: string, typeName: string, fields: AiTemplateField[], ...versions: Template['versions']): Template => ({
  type,
  typeName,
  module: 'SCENE',
  fields,
  versions,
})

const templates: Template[] = [
  createPostTemplate(
    'RECOMMEND',
    '种草文案',
    [project, benefits, tone],
    answers =>
      `换季了，皮肤也需要休息一下。\n\n推荐您了解一下${answers['项目名称']}${withAnswer(answers, '突出卖点', points => `，重点是${points}`)}。护理前先聊聊最近的皮肤状态，再决定怎么做。\n\n#护肤日常 #换季护肤`,
    answers =>
      `忙了一天，留一点时间给自己。\n\n${answers['项目名称']}${withAnswer(answers, '突出卖点', points => `：${points}`)}。想知道适不适合您，可以先来问问。\n\n#下班后的仪式感 #护肤日常`,
  ),
  createPostTemplate(
    'DYHOT',
    '爆款文案',
    [project, createTextField('活动内容', 50, false)],
    answers =>
      `脸干，先看这三点。\n一、洗脸水不要太烫；\n二、洗完脸尽快保湿；\n三、按自己的皮肤状态安排护理，比如${answers['项目名称']}。${withAnswer(answers, '活动内容', offer => `\n${offer}`)}`,
  ),
  createPostTemplate(
    'DYORAL',
    '口播文案',
    [project, createRadioField('时长', ['15秒', '30秒', '60秒'])],
    answers =>
      `大家好，今天聊聊${answers['项目名称']}。它适不适合您，要看皮肤最近的状态。护理前先做沟通，护理后注意保湿和防晒。想进一步了解，欢迎来问我。`,
  ),
  createPostTemplate(
    'BEAUTIFY',
    '文案美化',
    [createTextField('需要美化的文案', 200), tone],
    answers => `✨ ${answers['需要美化的文案']}\n\n忙碌的日子里，也别忘了好好照顾自己。`,
  ),
  createPostTemplate(
    'MARKETING',
    '营销文案',
    [createTextField('活动主题'), createTextField('优惠内容', 50), createRadioField('活动时间', ['本周', '本月', '节假日期间'])],
    answers =>
      `【${answers['活动主题']}】\n${answers['活动时间']}到店，${answers['优惠内容']}。\n预约方式：回复您方便的日期和时间，我来为您确认。`,
  ),
  createPostTemplate(
    'CIRCLE',
    '朋友圈营销文案',
    [project, benefits],
    answers =>
      `天气多变，记得照顾好自己的皮肤和身体。\n${answers['项目名称']}${withAnswer(answers, '突出卖点', points => `，${points}`)}。想了解的朋友可以私信我。`,
  ),
  createPostTemplate(
    'MTASSESS',
    '美团评价文案',
    [project, createRadioField('顾客感受', ['非常满意', '满意', '有待改进'])],
    answers => `这次做的是${answers['项目名称']}，整体感受：${answers['顾客感受']}。`,
  ),

  createMessageTemplate(
    'ACTIVATE',
    '激活沉睡顾客',
    [
      createTextField('顾客称呼', 10),
      createRadioField('多久未到店', ['一个月', '三个月', '半年以上']),
      createTextField('到店礼', 30, false),
    ],
    answers =>
      `${addressOf(answers)}好，好久没见到您了，最近皮肤还好吗？\n上次护理到现在已经${answers['多久未到店']}了，换季容易干，记得做好保湿。${withAnswer(answers, '到店礼', gift => `\n到店礼：${gift}。`)}\n您哪天方便过来？告诉我时间，我来确认。`,
    answers =>
      `${addressOf(answers)}好呀，有${answers['多久未到店']}没见到您了，一切都好吗？${withAnswer(answers, '到店礼', gift => `\n为您准备了到店礼：${gift}。`)}\n想过来放松一下的话，告诉我您方便的时间就好。`,
    answers =>
      `${addressOf(answers)}好，最近天气多变，记得多喝温水、注意保湿。${withAnswer(answers, '到店礼', gift => `\n这次到店有${gift}。`)}\n需要安排护理的话，随时联系我。`,
  ),
  createMessageTemplate(
    'FOLLOW',
    '项目回访',
    [createTextField('顾客称呼', 10), project, createRadioField('护理后第几天', ['第一天', '第三天', '一周后'])],
    answers =>
      `${addressOf(answers)}好，今天是${answers['项目名称']}护理后${answers['护理后第几天']}，皮肤感觉怎么样？这几天请继续做好保湿和防晒，有泛红或者发痒随时告诉我。`,
  ),
  createMessageTemplate(
    'BIRTH',
    '生日祝福',
    [createTextField('顾客称呼', 10), createTextField('生日礼', 30, false)],
    answers =>
      `${addressOf(answers)}，生日快乐！愿您新的一岁睡得香、皮肤亮、心情好。${withAnswer(answers, '生日礼', gift => `\n为您准备了生日礼：${gift}。`)}`,
  ),
  createMessageTemplate(
    'RIGHTS',
    '剩余权益低',
    [createTextField('顾客称呼', 10), project, createTextField('剩余次数', 3)],
    answers =>
      `${addressOf(answers)}好，您的${answers['项目名称']}还剩${answers['剩余次数']}次。下次到店时，我们可以一起看看后面的护理怎么安排。`,
  ),
  createMessageTemplate(
    'ASSESSMENT',
    '服务评价回访',
    [createTextField('顾客称呼', 10), createRadioField('评价结果', ['好评', '中评', '差评'])],
    answers =>
      `${addressOf(answers)}好，看到您对上次服务的${answers['评价结果']}了，谢谢您花时间告诉我们。还有什么想说的，随时可以联系我。`,
  ),
  createMessageTemplate(
    'FESTIVAL',
    '节日营销',
    [createRadioField('节日', ['元旦', '春节', '妇女节', '中秋节']), createTextField('活动内容', 50)],
    answers => `${answers['节日']}快到了，给自己也备一份礼物吧。\n${answers['活动内容']}。想哪天来，提前告诉我就好。`,
  ),
]

export const aiTemplates: AiTemplate[] = templates.map(({ fields, versions: _, ...template }, index) => ({
  id: index + 1,
  ...template,
  template: JSON.stringify(fields),
}))

/**
 * Returns the text that the simulated AI writes for a template. `templateContent` contains the employee's answers, such as
 * "顾客称呼:林小姐,到店礼:眼部护理". `round` selects one of the template's versions.
 */
export function composeText({ id }: AiTemplate, templateContent: string, round: number) {
  const { versions, fields } = templates[id - 1]!
  // Splits only at commas in front of a question's title, because answers can contain commas.
  const answers = templateContent.split(new RegExp(`,(?=(?:${fields.map(({ name }) => name).join('|')}):)`)).map(part => {
    const [title, ...answer] = part.split(':')
    return [title, answer.join(':')]
  })
  return versions[round % versions.length]!(Object.fromEntries(answers))
}
