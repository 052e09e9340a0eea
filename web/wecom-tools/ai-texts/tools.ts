import { parseJson } from '@/core/json'
import type { IconName } from '@/kit/icon/icon-names'
import type { AiTemplate, AiTemplateField } from '../records/ai-text'
import type { FormItem } from '@/salon/item-form/items'

/** The title and image of a kind of text. Texts for platforms have a picture, messages to customers an icon. */
interface Look {
  title: string
  subtitle: string
  /** Path on the image host. */
  picture?: string
  icon?: IconName
}

const platforms: Record<string, Look> = {
  RECOMMEND: { title: '小红书', subtitle: '种草文案', picture: 'crm/AI/xiaohongshu.png' },
  DYHOT: { title: '抖音', subtitle: '爆款文案', picture: 'crm/AI/douyin1.png' },
  DYORAL: { title: '抖音', subtitle: '口播文案', picture: 'crm/AI/douyin2.png' },
  BEAUTIFY: { title: '文案美化', subtitle: '', picture: 'crm/AI/wenanmeihua.png' },
  MARKETING: { title: '互联网', subtitle: '营销文案', picture: 'crm/AI/hulianwangyingxiao.png' },
  CIRCLE: { title: '发朋友圈', subtitle: '营销文案', picture: 'v21/crm/AI/pengyouquan.png' },
  MTASSESS: { title: '美团', subtitle: '评价文案', picture: 'v21/crm/AI/meituanpingjia.png' },
}

const scenes: Record<string, Look> = {
  ACTIVATE: { title: '激活沉睡顾客', subtitle: '激活唤醒沉睡客到店话术', icon: 'zzz' },
  FOLLOW: { title: '项目回访', subtitle: '项目回访场景话术', icon: 'phone-call' },
  BIRTH: { title: '生日祝福', subtitle: '生日祝福场景话术', icon: 'cake' },
  RIGHTS: { title: '剩余权益低', subtitle: '刺激持续消费场景话术', icon: 'ticket' },
  ASSESSMENT: { title: '服务评价回访', subtitle: '服务质量评价场景话术', icon: 'message-star' },
  FESTIVAL: { title: '节日营销', subtitle: '节日营销场景话术', icon: 'confetti' },
}

export interface AiTool extends Look, Pick<AiTemplate, 'id' | 'type' | 'typeName'> {
  isForPlatform: boolean
  fields: AiTemplateField[]
}

export function toTool({ id, type, typeName, module, template }: AiTemplate): AiTool {
  const isForPlatform = module === 'PLATFORM'
  const fields = parseJson(template)
  const look = (isForPlatform ? platforms : scenes)[type] ?? { title: typeName || '文案', subtitle: '' }
  return { id, type, typeName, isForPlatform, fields: Array.isArray(fields) ? fields : [], ...look }
}

/** A field has several lines if its answer can have more characters than this. */
const maxLineLength = 50

export const toFormItems = (fields: readonly AiTemplateField[]): FormItem[] =>
  fields.map(({ name: title = '', required, type, value, length }) => ({
    ...(value?.length
      ? { kind: 'choices', choices: value.map(option => ({ value: option, label: option })), several: type !== 'radio' }
      : { kind: 'text', maxLength: length || undefined, isLong: !!length && length > maxLineLength }),
    title,
    answer: [],
    demand: required === 'Y' ? `请填写${title}` : undefined,
  }))

export const writeAnswers = (items: readonly FormItem[]) => items.map(({ title, answer }) => `${title}:${answer.join('、')}`).join(',')
