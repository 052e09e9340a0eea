/*
 * A poster as data: what is drawn where, in rpx. Later views cover earlier ones.
 */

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
  /** The picture covers the box and is cropped. */
  url: string
  radius?: number
  /** Shown if the picture can't be loaded. Without it, the poster can't be drawn. */
  fallback?: string
  /** The poster is drawn without the picture if it can't be loaded. */
  isOptional?: boolean
}

export interface TextView extends Box {
  type: 'text'
  text: string
  /** The font size. The height of a line is that of the box divided by `lines`. */
  size: number
  /** How many lines the text may have; the last one ends with an ellipsis. 1 by default. */
  lines?: number
  color?: string
  isBold?: boolean
  align?: 'left' | 'center' | 'right'
  isStruckThrough?: boolean
  /** Makes the text smaller instead of cutting it, for amounts. */
  shrinks?: boolean
}

export type PosterView = BoxView | PictureView | TextView

export interface PosterPalette {
  width: number
  height: number
  background: string
  views: PosterView[]
}
