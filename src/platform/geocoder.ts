export { requestGeocoder } from './geocoderService';
