export interface Note {
  content: string
  imgs: string[]
}
