export { askGeocoderService as askGeocoder } from './geocoderService';
