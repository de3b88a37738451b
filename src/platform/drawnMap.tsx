/*
 * Draws a simple map from a region and its markers, without loading map tiles. `placeIn` turns
 * coordinates into percentages for streets and pins alike, so both shift together when the region
 * changes. Clicks and arrow keys go the other way and report a new position through `onPress`. The
 * component keeps no state: a pin moves only once the parent passes new markers.
 */
import type { CSSProperties, KeyboardEvent, MouseEvent } from 'react';

import type { MapPosition, MapProps, MapRegion } from './map';

/**
 * The pin's `transform` shifts it left by half its width and up by its full height, so that its
 * bottom centre marks the position.
 */
const styles = {
  map: { position: 'absolute', inset: 0, overflow: 'hidden', background: '#e8efe6' },
  pin: { position: 'absolute', transform: 'translate(-50%, -100%)', textAlign: 'center' },
  title: {
    display: 'block',
    maxWidth: 240,
    padding: '6px 10px',
    marginBottom: 4,
    borderRadius: 8,
    background: '#fff',
    boxShadow: '0 1px 4px #0003',
    font: '14px sans-serif',
  },
} satisfies Record<string, CSSProperties>;

const ARROWS: Record<string, [north: number, east: number]> = {
  ArrowUp: [1, 0],
  ArrowDown: [-1, 0],
  ArrowRight: [0, 1],
  ArrowLeft: [0, -1],
};

/** Where a position lies in the region, in percent from the top left. */
function placeIn(region: MapRegion, { latitude, longitude }: MapPosition) {
  // In a region centred on longitude 18 with a delta of 4, longitude 19 lies at 50 + 100 × 1 / 4 =
  // 75% from the left. Latitude is subtracted because it grows upwards while `top` grows
  // downwards. Positions outside the region give values below 0 or above 100, which the map's
  // `overflow` cuts off.
  return {
    left: 50 + (100 * (longitude - region.longitude)) / region.longitudeDelta,
    top: 50 - (100 * (latitude - region.latitude)) / region.latitudeDelta,
  };
}

interface Street {
  /**
   * In degrees of latitude or longitude, whereas `width` is the thickness of the drawn line.
   */
  at: number;
  width: number;
}

/** Streets stand still in the world, so that they move when the region does; every third is a main road. */
function streetsIn(centre: number, span: number, count: number): Street[] {
  const gap = span / count;
  // The number of the first street inside the region, counted from degree 0. For centre 10, span 6
  // and count 12, the gap is 0.5 and the first is 7 / 0.5 = 14, so 13 streets run from 7 to 13.
  // Street 15 is a main road and stays one when the region moves, as its number doesn't depend on
  // the region's edge.
  const first = Math.ceil((centre - span / 2) / gap);
  return Array.from({ length: count + 1 }, (_, index) => ({
    at: (first + index) * gap,
    width: (first + index) % 3 ? 4 : 12,
  }));
}

function Streets({ region }: { region: MapRegion }) {
  const { latitude, longitude, latitudeDelta, longitudeDelta } = region;
  return (
    <svg width="100%" height="100%" stroke="#fff" aria-hidden>
      {streetsIn(latitude, latitudeDelta, 12).map(({ at, width }) => {
        const { top } = placeIn(region, { latitude: at, longitude });
        return <line key={at} x1="0" x2="100%" y1={`${top}%`} y2={`${top}%`} strokeWidth={width} />;
      })}
      {streetsIn(longitude, longitudeDelta, 6).map(({ at, width }) => {
        const { left } = placeIn(region, { latitude, longitude: at });
        return (
          <line key={at} y1="0" y2="100%" x1={`${left}%`} x2={`${left}%`} strokeWidth={width} />
        );
      })}
    </svg>
  );
}

/**
 * A drawn stand-in: it shows where a place lies within the region, on streets of its own, and lets
 * a pin be moved by pointing or with the arrow keys.
 */
export function DrawnMap({ region, markers, onPress }: MapProps) {
  const { latitude, longitude, latitudeDelta, longitudeDelta } = region;

  // Reverses `placeIn`: a click a quarter of the way from the left gives the centre's longitude
  // minus a quarter of the delta. `currentTarget` is the whole map, even if the click hits a pin.
  function point({ currentTarget, clientX, clientY }: MouseEvent<HTMLElement>): void {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    onPress?.({
      latitude: latitude + latitudeDelta * (0.5 - (clientY - top) / height),
      longitude: longitude + longitudeDelta * ((clientX - left) / width - 0.5),
    });
  }

  // Moves the first marker by a fortieth of the region, so steps get finer as the region gets
  // smaller. Other keys return before `preventDefault` and keep their usual effect, such as Tab
  // leaving the map.
  function step(event: KeyboardEvent): void {
    const [pin] = markers;
    const arrow = ARROWS[event.key];
    if (!pin || !arrow) return;
    event.preventDefault();
    onPress?.({
      latitude: pin.latitude + (arrow[0] * latitudeDelta) / 40,
      longitude: pin.longitude + (arrow[1] * longitudeDelta) / 40,
    });
  }

  return (
    <div
      role="application"
      aria-label={markers[0]?.title ?? `${latitude}, ${longitude}`}
      tabIndex={onPress ? 0 : undefined}
      onClick={onPress && point}
      onKeyDown={onPress && step}
      style={styles.map}
    >
      <Streets region={region} />
      {markers.map((pin, index) => {
        const { left, top } = placeIn(region, pin);
        return (
          <div key={index} style={{ ...styles.pin, left: `${left}%`, top: `${top}%` }}>
            {pin.title && <span style={styles.title}>{pin.title}</span>}
            <svg width={30} height={40} viewBox="0 0 30 40" aria-hidden>
              <path d="M15 40C5 26 1 21 1 14a14 14 0 0 1 28 0c0 7-4 12-14 26z" fill="#c8372d" />
              <circle cx={15} cy={14} r={5} fill="#fff" />
            </svg>
          </div>
        );
      })}
    </div>
  );
}
