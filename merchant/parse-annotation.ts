/*
 * Checks the text and pictures of a note against the shared limits and returns both, with defaults
 * in place of fields that are undefined.
 */
import { noteLimits } from '@/core/records/note'
import { Refusal } from './replies'

interface Text {
  content: string
  /** Paths of uploaded pictures. */
  imgs?: string[]
}

export function parseAnnotation({ content = '', imgs = [] }: Partial<Text>) {
  if (!content && !imgs.length) throw new Refusal('INVALID_PARAMS', '内容不可为空！')
  const { characters, pictures } = noteLimits
  if (content.length > characters || imgs.length > pictures) {
    throw new Refusal('INVALID_PARAMS', `批注最多${characters}个字符、${pictures}张图片`)
  }
  return { content, imgs }
}
