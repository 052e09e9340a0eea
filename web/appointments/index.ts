/** What the gallery shows of the board. */
export { default as FullDay } from './board/full-day.vue'
