/* These types describe a poster as data. All lengths are in rpx. Later views cover earlier ones. */

export interface Box {
  left: number
  top: number
  width: number
  height: number
}

export interface BoxView extends Box {
  type: 'box'
  background: string
  radius?: number
}

export interface PictureView extends Box {
  type: 'picture'
  /** URL of the picture, which is cropped to fill the box. */
  url: string
  radius?: number
  fallback?: string
  isOptional?: boolean
}

export interface TextView extends Box {
  type: 'text'
  text: string
  /** Font size. The line height is the height of the box divided by `lines`. */
  size: number
  /** Maximum number of lines, by default 1. Longer texts end with an ellipsis. */
  lines?: number
  color?: string
  isBold?: boolean
  align?: 'left' | 'center' | 'right'
  isStruckThrough?: boolean
  /** Uses a smaller font for long texts instead of truncating them. Amounts need this, because a truncated one would be wrong. */
  shrinks?: boolean
}

export type PosterView = BoxView | PictureView | TextView

export interface PosterDesign {
  width: number
  height: number
  background: string
  views: PosterView[]
}
