import { uuid as newDigits } from '../format/values'

/** An identifier as the monitoring endpoint takes it: with the dashes of a UUID. */
export const uuid = () => newDigits().replace(/^(.{8}).(.{4}).(.{4}).(.{4})./, '$1-$2-$3-$4-')
