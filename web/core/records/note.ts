export interface Note {
  content: string
  imgs: string[]
}

/** The longest text and the most pictures of an employee's note, such as an annotation. The server refuses more. */
export const noteLimits = { characters: 200, pictures: 9 }
