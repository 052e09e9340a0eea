import type { LogTemplate } from '@/core/records/service-log'

export type TemplateChoice = Pick<LogTemplate, 'code' | 'title'>

export interface TemplateShortcut {
  template: TemplateChoice
  tip?: '上次添加' | '经常添加'
}

export interface TemplateUsage {
  /** Code of the template that was used last. */
  last?: string | null
  /** Number of logs by the code of their template. */
  counts?: Record<string, number> | null
}

/**
 * Returns one or two templates that the user most likely needs: the last used one or, if there is none, the first of `templates`, which
 * must not be empty; and the most used one, which can be the same.
 */
export function findTemplateShortcuts(templates: readonly TemplateChoice[], { last, counts }: TemplateUsage): TemplateShortcut[] {
  const findTemplate = (code?: string | null) => templates.find(template => template.code === code)
  const lastUsed = findTemplate(last)
  const first: TemplateShortcut = lastUsed ? { template: lastUsed, tip: '上次添加' } : { template: templates[0]! }

  let mostUsed: TemplateChoice | undefined
  let highest = 0
  for (const [code, count] of Object.entries(counts ?? {})) {
    const template = findTemplate(code)
    if (!template || (mostUsed && count <= highest)) continue
    mostUsed = template
    highest = count
  }
  return mostUsed ? [first, { template: mostUsed, tip: '经常添加' }] : [first]
}
