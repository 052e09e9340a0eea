/**
 * A label with its text, as shown on cards and detail pages.
 */
export interface Fact {
  label: string
  value: string
}

export const fact = (label: string, value: string): Fact => ({ label, value })
