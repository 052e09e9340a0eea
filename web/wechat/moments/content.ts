import type { WechatMoment } from '@/core/records/wechat'
import { toWechatFile } from '../wechat-file'

export const unsupported = '【暂不支持该格式，请在客户端查看】'

/**
 * Returns the text, pictures and video of a moment. `isUnsupported` is set if the moment is empty or can only be opened in WeChat, such as
 * a shared article.
 */
export function toDisplayedContent({ snsContent }: WechatMoment) {
  const { contentDesc = '', contentObject } = snsContent ?? {}
  const media = contentObject?.mediaList?.media ?? []
  const title = contentObject?.title ?? ''
  const isForeign = !!title && title !== '微信小视频'
  const kind = media[0]?.type
  const { videoUrl, videoImgUrl } = (kind === '6' && media[0]?.url) || {}
  return {
    text: isForeign ? '' : contentDesc,
    isUnsupported: isForeign || (!media.length && !contentDesc),
    pictures:
      kind === '2'
        ? media
            .filter(({ type }) => type === '2')
            .map(({ url }) => toWechatFile(url?.imgUrl))
            .filter(Boolean)
        : [],
    video: kind === '6' ? { address: toWechatFile(videoUrl), cover: toWechatFile(videoImgUrl) } : undefined,
  }
}
