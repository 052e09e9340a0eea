import type { Subject } from '@/core/changes'

/** What changes the targets of employees and the results beside them. */
export const targetSubjects: Subject[] = ['target', 'bill', 'customer']
