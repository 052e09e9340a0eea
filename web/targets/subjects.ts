import type { Subject } from '@/core/changes'

/** When records of these subjects change, targets and the results next to them are reloaded. */
export const targetSubjects: Subject[] = ['target', 'bill', 'customer']
