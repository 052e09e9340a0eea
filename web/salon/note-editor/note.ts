/** A text with paths of pictures. */
export interface Note {
  content: string
  imgs: string[]
}
