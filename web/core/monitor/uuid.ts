import { uuid as newDigits } from '../format/values'

/** Returns a random id with dashes, as the monitoring service expects it. */
export const uuid = () => newDigits().replace(/^(.{8}).(.{4}).(.{4}).(.{4})./, '$1-$2-$3-$4-')
