import { Refusal } from './replies'

interface Text {
  content: string
  /** Paths of uploaded pictures. */
  imgs?: string[]
}

/** Returns the annotation that a request contains. Refuses the request if the annotation is empty or too long. */
export function parseAnnotation({ content = '', imgs = [] }: Partial<Text>) {
  if (!content && !imgs.length) throw new Refusal('INVALID_PARAMS', '内容不可为空！')
  if (content.length > 200 || imgs.length > 9) throw new Refusal('INVALID_PARAMS', '批注最多200个字符、9张图片')
  return { content, imgs }
}
