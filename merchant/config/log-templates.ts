import type { LogItem, LogTemplate } from '../salon/records'
import { pictures } from './forms'

const choice = (title: string, ...options: string[]): LogItem => ({ type: 'radio', title, options })
const choices = (title: string, ...options: string[]): LogItem => ({ type: 'checkbox', title, options })
/** Creates a question that is answered with a text. `tooltip` is displayed while the field is empty. */
const text = (title: string, tooltip = ''): LogItem => ({ type: 'text', title, tooltip, lineNum: 'many' })
const number = (title: string): LogItem => ({ type: 'number', title })

/** Questions of the longest template, which contains every type of question. */
const course: LogItem[] = [
  { ...choice('本次护理阶段', '首次', '疗程中', '疗程结束'), required: true },
  {
    type: 'RADIO_IMG',
    title: '今日肤质',
    options: pictures(['干性', 'dry'], ['油性', 'oily'], ['混合性', 'mixed'], ['敏感性', 'sensitive']),
  },
  number('水分值'),
  number('油脂值'),
  number('弹性值'),
  number('色素值'),
  choices('面部问题', '干燥缺水', '毛孔粗大', '色斑暗沉', '细纹松弛', '泛红敏感'),
  choice('角质层', '薄', '正常', '厚'),
  { type: 'EXAMPLE_IMG', title: '重点部位标记', options: pictures(['面部', 'face'], ['背部', 'back']) },
  { type: 'img', title: '护理前照片' },
  choices('清洁步骤', '卸妆', '洁面', '去角质', '小气泡'),
  choices('护理步骤', '按摩', '导入', '面膜', '舒缓喷雾', '眼周护理'),
  choices('使用仪器', '小气泡', '射频', '光子', '超声导入', '未使用'),
  { type: 'text', title: '使用产品', tooltip: '产品名称与用量' },
  choice('力度', '轻', '中', '重'),
  number('护理时长（分钟）'),
  number('室温（℃）'),
  {
    type: 'CHECKBOX_IMG',
    title: '护理偏好',
    options: pictures(['花茶', 'tea'], ['轻音乐', 'music'], ['安静休息', 'quiet'], ['热敷', 'warm']),
  },
  choices('护理反应', '无不适', '轻微泛红', '刺痛', '发热'),
  { type: 'img', title: '护理后照片' },
  { ...text('护理过程与反馈', '顾客的感受、注意到的变化'), required: true },
  choice('顾客满意度', '很满意', '满意', '一般', '不满意'),
  {
    type: 'TEXT_INPUT',
    title: '居家护理建议',
    inputText: [
      { key: 'text', value: '早晚使用' },
      { key: 'input' },
      { key: 'text', value: '，每周敷面膜' },
      { key: 'input' },
      { key: 'text', value: '次，避免暴晒。' },
    ],
  },
  choices('饮食与作息提醒', '少吃辛辣', '多喝水', '早睡', '适量运动'),
  text('推荐项目或产品'),
  { type: 'date', title: '建议下次到店', format: 'day' },
  { type: 'date', title: '方便联系的时间', format: 'time' },
  { type: 'date', title: '下次检测时间', format: 'dayAndTime' },
  text('给同事的提醒'),
  { type: 'SIGN', title: '顾客签字', color: '#1F3A68' },
]

export const logTemplates: LogTemplate[] = [
  {
    code: 'FACE',
    title: '面部护理日志',
    isVisible: 'N',
    content: [
      { type: 'radio', title: '皮肤状态', required: true, options: ['稳定', '偏干', '泛红', '出油'] },
      { type: 'checkbox', title: '护理重点', options: ['清洁', '补水', '舒缓', '提拉'] },
      { type: 'text', title: '护理过程与反馈', required: true, tooltip: '顾客的感受、注意到的变化', lineNum: 'many' },
      { type: 'date', title: '建议下次到店', format: 'day' },
    ],
  },
  {
    code: 'BODY',
    title: '身体护理日志',
    isVisible: 'N',
    content: [
      { type: 'checkbox', title: '不适部位', options: ['肩颈', '腰背', '腿部', '无'] },
      { type: 'radio', title: '力度', required: true, options: ['轻', '中', '重'] },
      { type: 'text', title: '护理过程与反馈', required: true, tooltip: '顾客的感受、注意到的变化', lineNum: 'many' },
      { type: 'img', title: '护理照片' },
    ],
  },
  {
    code: 'COURSE',
    title: '疗程全程记录',
    isVisible: 'N',
    content: course,
  },
]
