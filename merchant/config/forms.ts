import type { ProfileItem, ProfileSet } from '@/core/records/profile'

type Question = Omit<ProfileItem, 'id' | 'profileItemId' | 'content'>

export interface Form extends ProfileSet {
  itemList: (Question & { profileItemId: number })[]
}

const choices = (...options: string[]) => options.map(option => ({ option, value: option }))
/** Creates options with drawings from `merchant/site/forms/`. The value of an option is the drawing's name in capitals. */
export const pictures = (...options: [name: string, picture: string][]) =>
  options.map(([name, picture]) => ({ name, value: picture.toUpperCase(), imgSrc: `site/forms/${picture}.svg` }))
const heading = (title: string): Question => ({ type: 'ATTRIBUTE', title, css: { color: '#B4576F', fontWeight: '600', textAlign: 'left' } })
const needed = { isRequired: 'Y' } as const

const rows: [name: string, questions: Question[]][] = [
  [
    '肌肤档案',
    [
      heading('基本情况'),
      {
        type: 'CUSTOMER_ATTRIBUTE',
        title: '顾客信息',
        options: [
          ['name', '姓名'],
          ['age', '年龄'],
          ['mobile', '手机号'],
          ['shopName', '所属门店'],
          ['firstUsers', '顾问'],
          ['secondUsers', '美容师'],
        ].map(([value, name]) => ({ value, name })),
      },
      {
        type: 'RADIO_IMG',
        title: '肤质',
        ...needed,
        options: pictures(['干性', 'dry'], ['油性', 'oily'], ['混合性', 'mixed'], ['敏感性', 'sensitive']),
      },
      {
        type: 'CHECKBOX',
        title: '最想改善的问题',
        ...needed,
        options: choices('干燥缺水', '毛孔粗大', '色斑暗沉', '细纹松弛', '泛红敏感'),
      },
      { type: 'RADIO', title: '是否有过敏史', ...needed, options: choices('没有', '有') },
      { type: 'TEXT', title: '过敏原', isMultiLine: 'N', placeholder: '如花粉、酒精、某种成分' },
      { type: 'EXAMPLE_IMG', title: '重点部位标记', options: pictures(['面部', 'face'], ['背部', 'back']) },
      { type: 'IMG', title: '护理前照片' },
      { type: 'DATE', title: '上次做光电项目的日期' },
      { type: 'TEXT', title: '其他说明', isMultiLine: 'Y', placeholder: '正在使用的护肤品、医生的嘱咐等' },
      { type: 'SIGN', title: '顾客签字' },
    ],
  ],
  [
    '生活习惯',
    [
      { type: 'TIME', title: '通常几点入睡' },
      { type: 'NUMBER', title: '每天喝几杯水' },
      { type: 'RADIO', title: '运动频率', options: choices('几乎不运动', '每周一两次', '每周三次以上') },
      {
        type: 'CHECKBOX_IMG',
        title: '护理偏好',
        options: pictures(['花茶', 'tea'], ['轻音乐', 'music'], ['安静休息', 'quiet'], ['热敷', 'warm']),
      },
    ],
  ],
  [
    '护理知情同意书',
    [
      heading('请仔细阅读后签字'),
      {
        type: 'TEXT_INPUT',
        title: '确认内容',
        ...needed,
        inputText: [
          { key: 'text', value: '本人' },
          { key: 'input' },
          { key: 'text', value: '已了解本次护理的过程与注意事项，近三个月服用的药物：' },
          { key: 'input' },
          { key: 'text', value: '。如有不适，会及时告知美容师。' },
        ],
      },
      { type: 'DATE_TIME', title: '确认时间', ...needed },
      { type: 'SIGN', title: '顾客签字', ...needed, css: { color: '#1F3A68' } },
    ],
  ],
]

export const forms: Form[] = rows.map(([name, questions], place) => ({
  id: place + 1,
  name,
  itemList: questions.map((question, index) => ({ profileItemId: (place + 1) * 100 + index + 1, ...question })),
}))

/** Whether an item of a form can't be answered, because it is a heading or shows data of the customer. */
export const isDisplayOnly = ({ type }: Pick<ProfileItem, 'type'>) => type === 'ATTRIBUTE' || type === 'CUSTOMER_ATTRIBUTE'
