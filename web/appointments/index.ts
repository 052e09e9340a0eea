/** Only used in the gallery. */
export { default as FullDay } from './board/full-day.vue'
